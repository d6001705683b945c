import { createElement as element } from 'react'
import AccessibilityUtil from 'react-native-web/dist/modules/AccessibilityUtil'
import createDOMProps from 'react-native-web/dist/modules/createDOMProps'

/** An element of the page. The app's languages are all read from left to right: none has to hand its direction down. */
export default function createElement(name, props, options) {
  const named = (typeof name === 'string' && AccessibilityUtil.propsToAccessibilityComponent(props)) || name
  return element(named, createDOMProps(named, props, options))
}

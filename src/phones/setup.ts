// Runs after `scripts/jest-setup.ts`: what that makes easy for tests is again as on a phone.

import { startClock } from './clock'

startClock()

// Windows.
jest.mock('@/platform/windowTimes', () => jest.requireActual('@/platform/windowTimes'))
jest.mock('react-native/Libraries/Modal/Modal', () => require('@/phones/NativeWindow'))
jest.mock('react-native-screens', () => {
  const actual = jest.requireActual('react-native-screens')
  const get = (_: object, name: string) =>
    name === 'FullWindowOverlay' ? require('@/phones/NativeWindow').MessageWindow : actual[name]
  return new Proxy(actual, { get })
})
jest.mock('react-native-safe-area-context', () => {
  const { createElement } = require('react')
  const { phone } = require('@/phones/phone')
  const actual = jest.requireActual('react-native-safe-area-context')
  const SafeAreaProvider = (props: object) =>
    createElement(actual.SafeAreaProvider, { ...props, initialMetrics: phone.metrics() })
  return { ...actual, SafeAreaProvider }
})

// Text boxes, for the tests that have React Native's own `TextInput`.
jest.mock(
  'react-native/Libraries/Components/TextInput/RCTSingelineTextInputNativeComponent',
  () => require('@/phones/NativeTextBox').nativePart,
)
jest.mock(
  'react-native/Libraries/Components/TextInput/RCTMultilineTextInputNativeComponent',
  () => require('@/phones/NativeTextBox').nativePart,
)
jest.mock(
  'react-native/Libraries/Components/TextInput/AndroidTextInputNativeComponent',
  () => require('@/phones/NativeTextBox').nativePart,
)

// The phone's own windows. A picker answers, and slides away only then.
jest.mock('expo-image-picker', () => {
  const { phone } = require('@/phones/phone')
  return {
    ...jest.requireActual('expo-image-picker'),
    requestCameraPermissionsAsync: () => phone.ask('camera'),
    launchCameraAsync: async () => (await phone.own('the camera')) ?? { assets: null, canceled: true },
    launchImageLibraryAsync: async () => (await phone.own('the photos')) ?? { assets: null, canceled: true },
  }
})
jest.mock('expo-document-picker', () => {
  const { phone } = require('@/phones/phone')
  return { getDocumentAsync: async () => (await phone.own('the files')) ?? { assets: null, canceled: true } }
})
jest.mock('expo-sharing', () => {
  const { phone } = require('@/phones/phone')
  return { isAvailableAsync: async () => true, shareAsync: () => phone.own('the share sheet', 'gone') }
})
jest.mock('expo-file-system', () => {
  const { phone } = require('@/phones/phone')
  class File {
    static preview = ({ name }: File) =>
      name.endsWith('.pdf') ? phone.own('the viewer', 'seen') : Promise.reject(new Error('Unsupported'))
    static downloadFileAsync = async () => {}
    exists = false
    type = null
    size = 1
    name: string
    uri: string
    constructor(folder: string, name = folder) {
      this.name = name
      this.uri = `file:///${name}`
    }
    write = async () => {}
    copy = async () => {}
  }
  return { File, Paths: { cache: 'cache', document: 'documents' } }
})
jest.mock('@/platform/contacts', () => jest.requireActual('@/platform/contacts'))
jest.mock('expo-contacts', () => {
  const { phone } = require('@/phones/phone')
  const presentCreateForm = async () => !!(await phone.own('the contact'))
  return { requestPermissionsAsync: () => phone.ask('contacts'), Contact: { presentCreateForm } }
})
jest.mock('expo-web-browser', () => {
  const { phone } = require('@/phones/phone')
  return { openAuthSessionAsync: async () => (await phone.own('the sign-in page')) ?? { type: 'cancel' } }
})
jest.mock('react-native/Libraries/ActionSheetIOS/ActionSheetIOS', () => {
  const { phone } = require('@/phones/phone')
  const showActionSheetWithOptions = (options: { cancelButtonIndex: number }, answer: (index: number) => void) =>
    void phone
      .own('photos or files', 'gone')
      .catch(() => undefined)
      .then((index?: number) => answer(index ?? options.cancelButtonIndex))
  return { __esModule: true, default: { showActionSheetWithOptions } }
})

jest.mock('react-native/Libraries/Components/ToastAndroid/ToastAndroid', () => ({
  __esModule: true,
  default: { show() {}, LONG: 1 },
}))

// The app's state, and what it may do.
jest.mock('react-native/Libraries/AppState/AppState', () => {
  const { phone } = require('@/phones/phone')
  const addEventListener = (_: string, tell: (state: string) => void) => phone.onChange(tell)
  return {
    __esModule: true,
    default: {
      get currentState() {
        return phone.state()
      },
      addEventListener,
    },
  }
})
jest.mock('react-native/Libraries/Linking/Linking', () => {
  const { phone } = require('@/phones/phone')
  const addEventListener = () => ({ remove: () => {} })
  const leave = () => phone.rest()
  return {
    __esModule: true,
    default: { openURL: leave, openSettings: leave, getInitialURL: async () => null, addEventListener },
  }
})
jest.mock('@/platform/geofence', () => jest.requireActual('@/platform/geofence'))
jest.mock('expo-task-manager', () => ({ defineTask: () => {} }))
jest.mock('expo-location', () => {
  const { phone } = require('@/phones/phone')
  const ask = () => phone.ask('position')
  return {
    Accuracy: { Balanced: 3, Highest: 5 },
    GeofencingEventType: { Enter: 1, Exit: 2 },
    requestForegroundPermissionsAsync: ask,
    getBackgroundPermissionsAsync: async () => phone.permission('position always'),
    requestBackgroundPermissionsAsync: () => phone.ask('position always'),
    hasServicesEnabledAsync: async () => phone.hasPositions(),
    hasStartedGeofencingAsync: async () => phone.areas().length > 0,
    startGeofencingAsync: async (_: string, areas: object[]) => phone.watch(areas),
    stopGeofencingAsync: async () => phone.watch([]),
    getLastKnownPositionAsync: async () => null,
    getCurrentPositionAsync: () => phone.position(),
    reverseGeocodeAsync: async () => [{ city: 'Улаанбаатар' }],
  }
})

// The network.
const send = globalThis.fetch
Object.assign(globalThis, { FormData: jest.requireActual('react-native/Libraries/Network/FormData').default })
Object.defineProperties(globalThis, {
  fetch: { get: () => require('@/phones/connections').fetchOn(send) },
  XMLHttpRequest: { get: () => require('@/phones/connections').requestOn(send) },
})
jest.mock('expo-network', () => ({
  getIpAddressAsync: async () => '192.168.1.7',
  getNetworkStateAsync: async () => ({ isConnected: true }),
  addNetworkStateListener: () => ({ remove: () => {} }),
}))

// Without these the whole app does not start here.
require('react-native-gesture-handler/jestSetup')
jest.mock('react-native-drawer-layout', () => {
  const { createContext, createElement } = require('react')
  const { View } = require('react-native')
  const Drawer = ({ open, renderDrawerContent, children }: any) =>
    createElement(View, { style: { flex: 1 } }, children, open ? renderDrawerContent() : null)
  return {
    Drawer,
    DrawerProgressContext: createContext(undefined),
    DrawerGestureContext: createContext(undefined),
    useDrawerProgress: () => ({ value: 0 }),
  }
})
jest.mock('expo-application', () => ({
  ...jest.requireActual('expo-application'),
  nativeApplicationVersion: '99.0.0',
}))
const pictures = { getSize: async () => [320, 240], prefetchImage: async () => true, queryCache: async () => ({}) }
jest.mock('react-native/Libraries/Image/NativeImageLoaderIOS', () => ({
  __esModule: true,
  default: (globalThis as any).pictures,
}))
jest.mock('react-native/Libraries/Image/NativeImageLoaderAndroid', () => ({
  __esModule: true,
  default: (globalThis as any).pictures,
}))
Object.assign(globalThis, { pictures })
jest.mock('react-native-webview', () => {
  const { createElement, useImperativeHandle } = require('react')
  const { View } = require('react-native')
  const WebView = ({ ref }: any) => {
    useImperativeHandle(ref, () => ({ injectJavaScript() {}, postMessage() {}, reload() {}, stopLoading() {} }))
    return createElement(View)
  }
  return { __esModule: true, WebView, default: WebView }
})

// What shows, plays and records.
jest.mock('expo-camera', () => {
  const { createElement, useEffect, useState } = require('react')
  const { View } = require('react-native')
  const { phone } = require('@/phones/phone')
  const CameraView = ({ onCameraReady, onBarcodeScanned }: any) => {
    useEffect(() => {
      const timers = [
        setTimeout(onCameraReady, 300),
        setTimeout(() => onBarcodeScanned({ type: 'ean13', data: '8656000000010' }), 5000),
      ]
      return () => timers.forEach(clearTimeout)
    }, [])
    return createElement(View)
  }
  const useCameraPermissions = () => {
    const [permission, setPermission] = useState()
    const look = async () => {
      setPermission(phone.permission('camera'))
      return phone.permission('camera')
    }
    const ask = async () => {
      await phone.ask('camera')
      return look()
    }
    useEffect(() => void look(), [])
    return [permission, ask, look]
  }
  return { CameraView, useCameraPermissions }
})
// Maps, charts, signatures and formatted texts are pages of their own in it.
jest.mock('@expo/dom-webview', () => {
  const { createElement, useImperativeHandle } = require('react')
  const { View } = require('react-native')
  const WebView = ({ ref }: any) => {
    useImperativeHandle(ref, () => ({ injectJavaScript() {}, scrollTo() {}, reload() {} }))
    return createElement(View)
  }
  return { __esModule: true, WebView, default: WebView }
})
jest.mock('expo-audio', () => {
  const { phone } = require('@/phones/phone')
  class AudioRecorder {
    uri = 'file:///note.m4a'
    currentTime = 3
    prepareToRecordAsync = async () => {}
    record() {}
    pause() {}
    stop = async () => {}
  }
  const createAudioPlayer = () => ({
    play() {},
    pause() {},
    remove() {},
    seekTo: async () => {},
    addListener: (_: string, tell: (state: object) => void) => {
      const timer = setTimeout(() => tell({ currentTime: 1, duration: 5, playing: true, didJustFinish: false }), 200)
      return { remove: () => clearTimeout(timer) }
    },
  })
  return {
    AudioModule: { AudioRecorder },
    RecordingPresets: { HIGH_QUALITY: { ios: {}, android: {} } },
    requestRecordingPermissionsAsync: () => phone.ask('microphone'),
    setAudioModeAsync: async () => {},
    createAudioPlayer,
  }
})
jest.mock('expo-video', () => {
  const { createElement, useState } = require('react')
  const { View } = require('react-native')
  const useVideoPlayer = (_: string, begin: (player: object) => void) =>
    useState(() => {
      const player = { addListener: () => ({ remove() {} }), play() {}, pause() {}, currentTime: 0, volume: 1 }
      begin(player)
      return player
    })[0]
  return { useVideoPlayer, VideoView: (props: object) => createElement(View, props) }
})

// A part of the app that throws is a fault, though the rest of it stays.
const { error } = console
console.error = (...words: unknown[]) => {
  const cause = words.find((word) => word instanceof Error)
  if (cause) require('@/phones/phone').phone.fault(`broken: ${(cause as Error).message}`)
  error(...words)
}

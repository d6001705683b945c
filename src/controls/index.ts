import { RenderImage, RenderMultiAvatar, RenderText, TextUrl } from './display'
import { PlainValue, registerControls } from './field'
import {
  RenderButton,
  RenderCheckbox,
  RenderDatePicker,
  RenderInput,
  RenderPicker,
  RenderSwitch,
  RenderWebView,
} from './input'

registerControls({
  RenderInput,
  RenderPicker,
  RenderDatePicker,
  RenderSwitch,
  RenderCheckbox,
  RenderButton,
  RenderWebView,
  RenderText,
  RenderImage,
  RenderMultiAvatar,
  TextUrl,
  // These show their value as a text.
  Map: PlainValue,
  RenderCalendar: PlainValue,
  RenderQrBarCode: PlainValue,
  RenderTextEditor: RenderInput,
  RenderTimer: PlainValue,
})

import { RenderImage, RenderMultiAvatar, RenderText, RenderTimer, TextUrl } from './display'
import { registerControls } from './field'
import {
  RenderButton,
  RenderCalendar,
  RenderCheckbox,
  RenderDatePicker,
  RenderInput,
  RenderPicker,
  RenderQrBarCode,
  RenderRadio,
  RenderSignature,
  RenderSwitch,
  RenderTextEditor,
  RenderWebView,
} from './input'
import { ChooseLocationMap, FormMap } from './map'

registerControls({
  Map: FormMap,
  ChooseLocationMap,
  RenderInput,
  RenderPicker,
  RenderRadio,
  RenderSignature,
  RenderDatePicker,
  RenderCalendar,
  RenderSwitch,
  RenderCheckbox,
  RenderButton,
  RenderTextEditor,
  RenderWebView,
  RenderQrBarCode,
  RenderText,
  RenderTimer,
  RenderImage,
  RenderMultiAvatar,
  TextUrl,
})

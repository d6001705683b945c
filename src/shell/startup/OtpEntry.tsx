import { useRef, useState } from 'react'
import { type HostInstance, StyleSheet, TextInput, View } from 'react-native'
import { Fonts } from '@/core/config'
import { Card, DialogPicture } from '@/core/dialogs/parts'
import { translate } from '@/core/language'
import { Button, CloseButton, palette, pictures, radius, space, Txt } from '@/core/ui'
import type { Content } from './OtpDialog'

const length = 4

/** The code after a text was typed or pasted into one of its boxes. */
export const typeCode = (code: string, box: number, text: string): string => {
  if (box === 0 || text.length === length) return text.slice(0, length)
  return code.slice(0, box) + text + code.slice(box + 1)
}

interface Props extends Content {
  onClose: () => void
}

export default function OtpEntry({ code: given, onContinue, onClose }: Props) {
  const [code, setCode] = useState(given)
  const boxes = useRef<(HostInstance | null)[]>([])
  const type = (box: number, text: string) => {
    const digits = text.replace(/\D/g, '')
    setCode(typeCode(code, box, digits))
    boxes.current[digits ? Math.min(box + digits.length, length - 1) : box - 1]?.focus()
  }
  const finish = () => {
    onClose()
    onContinue?.(code)
  }
  return (
    <Card>
      <View style={styles.corner}>
        <CloseButton onPress={onClose} />
      </View>
      <DialogPicture source={pictures['forgetPassword.png']} />
      <Txt kind="heading">{translate('enterOTP')}</Txt>
      <View style={styles.boxes}>
        {Array.from({ length }, (_, box) => (
          <TextInput
            key={box}
            ref={(input) => {
              boxes.current[box] = input
            }}
            autoFocus={box === 0}
            accessibilityLabel={`${translate('enterOTP')} ${box + 1}`}
            autoComplete="one-time-code"
            textContentType="oneTimeCode"
            inputMode="numeric"
            selectTextOnFocus
            value={code[box] ?? ''}
            onChangeText={(text) => type(box, text)}
            onSubmitEditing={finish}
            style={styles.box}
          />
        ))}
      </View>
      <Button style={{ alignSelf: 'stretch' }} title={translate('continue')} onPress={finish} />
    </Card>
  )
}

const styles = StyleSheet.create({
  corner: { position: 'absolute', top: 0, right: 0 },
  boxes: { flexDirection: 'row', gap: space.m, marginVertical: space.s },
  box: {
    width: 48,
    height: 56,
    borderWidth: 1,
    borderColor: palette.line,
    borderRadius: radius.m,
    textAlign: 'center',
    fontFamily: Fonts.nunitoBold,
    fontSize: 22,
    color: palette.ink,
  },
})

import { useEffect, useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { showToast } from '@/core/dialogs'
import { OpenImagePicker } from '@/core/files'
import { translate, useLanguage } from '@/core/language'
import { popRoute } from '@/core/navigationRef'
import { qrReaderResult } from '@/core/scanCode'
import type { FieldMeta } from '@/core/types'
import { Button, Icon, Press, palette, radius, space, Txt } from '@/core/ui'
import { onAppState } from '@/platform/appState'
import { CodeCamera, type CodeReading, type NoCamera, openAppSettings } from '@/platform/CodeCamera'
import { readQrPicture } from '@/platform/qrPicture'
import { getCustomerAddress } from '@/session'
import { codeText, rest } from './reading'

interface Props {
  route: { params?: { item?: FieldMeta; onRead?: (text: string) => unknown } }
}

const reasons: Record<NoCamera, string> = {
  refused: 'cameraRefused',
  blocked: 'cameraBlocked',
  missing: 'noCamera',
  notPrivate: 'pageNotPrivate',
}

/** In place of the camera's picture: why there is none, and what can be done about it. */
const WithoutCamera = ({ reason, onRetry }: { reason: NoCamera; onRetry: () => void }) => {
  // The user may come back from the settings, where they have allowed it.
  useEffect(() => (reason === 'blocked' ? onAppState((state) => state === 'active' && onRetry()) : undefined), [reason])
  return (
    <View role="alert" style={styles.without}>
      <Icon name="video-slash" size={34} color={palette.card} />
      <Txt style={styles.words}>{translate(reasons[reason])}</Txt>
      {reason === 'refused' ? <Button title={translate('retry')} onPress={onRetry} /> : null}
      {reason === 'blocked' ? <Button title={translate('openSettings')} onPress={openAppSettings} /> : null}
    </View>
  )
}

/** Reads a code with the camera or from a picture: for a field, or to find the company before the first sign-in. */
export const QRScanner = ({ route }: Props) => {
  const { item = {}, onRead } = route.params ?? {}
  const [torch, setTorch] = useState(false)
  const [hasTorch, setHasTorch] = useState(false)
  const [failed, setFailed] = useState<NoCamera>()
  const restsUntil = useRef(0)
  const { top, bottom } = useSafeAreaInsets()
  useLanguage()

  const take = (reading: CodeReading) => {
    const text = codeText(reading)
    if (!text) return
    if (item.datatype === 'loginFooter') {
      void getCustomerAddress(text)
      return
    }
    popRoute()
    if (onRead) onRead(text)
    else qrReaderResult({ ...item, value: text }).catch(() => {})
  }
  const takeFromCamera = (reading: CodeReading) => {
    if (performance.now() < restsUntil.current) return
    restsUntil.current = performance.now() + rest
    take(reading)
  }
  const takeFromPicture = async () => {
    const picture = await OpenImagePicker()
    if (!picture) return
    const data = await readQrPicture(picture.path).catch(() => undefined)
    if (data) take({ data })
    else showToast(translate('noQrCode'))
  }

  return (
    <View role="main" style={styles.page}>
      {failed ? (
        <WithoutCamera reason={failed} onRetry={() => setFailed(undefined)} />
      ) : (
        <CodeCamera torch={torch} onRead={takeFromCamera} onReady={setHasTorch} onFailed={setFailed} />
      )}
      {failed ? null : <View style={styles.frame} />}
      <View style={[styles.top, { paddingTop: top + space.l }]}>
        {hasTorch && !failed ? (
          <Press
            label={translate('torch')}
            role="switch"
            aria-checked={torch}
            style={[styles.round, torch && styles.lit]}
            onPress={() => setTorch(!torch)}
          >
            <Icon name="flashlight" color={torch ? palette.ink : palette.card} />
          </Press>
        ) : (
          <View />
        )}
        <Press label={translate('close')} style={styles.round} onPress={popRoute}>
          <Icon name="times" color={palette.card} />
        </Press>
      </View>
      <View style={[styles.panel, { paddingBottom: bottom + space.xl }]}>
        <Txt role="heading" style={styles.hint}>
          {translate('scanQRBarCode')}
        </Txt>
        <Button icon="images" title={translate('choosePhoto')} style={styles.button} onPress={takeFromPicture} />
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: '#10151B' },
  /** Where to hold the code. */
  frame: {
    position: 'absolute',
    top: '18%',
    alignSelf: 'center',
    width: '66%',
    maxWidth: 320,
    aspectRatio: 1,
    borderWidth: 3,
    borderColor: 'rgba(255, 255, 255, 0.85)',
    borderRadius: radius.l,
    pointerEvents: 'none',
  },
  top: { flexDirection: 'row', justifyContent: 'space-between', paddingHorizontal: space.l },
  round: {
    width: 50,
    height: 50,
    borderRadius: 25,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0, 0, 0, 0.5)',
  },
  lit: { backgroundColor: palette.card },
  without: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.l,
    padding: space.xl,
    paddingBottom: 200,
  },
  words: { color: palette.card, textAlign: 'center', maxWidth: 320 },
  panel: {
    marginTop: 'auto',
    alignItems: 'center',
    gap: space.l,
    padding: space.xl,
    borderTopLeftRadius: radius.l,
    borderTopRightRadius: radius.l,
    backgroundColor: '#f2f2f2',
  },
  hint: { textAlign: 'center' },
  button: { alignSelf: 'stretch', maxWidth: 400, marginHorizontal: 'auto', borderRadius: radius.round },
})

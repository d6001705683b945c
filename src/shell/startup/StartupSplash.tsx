import { useEffect } from 'react'
import { ScrollView, StyleSheet, useWindowDimensions } from 'react-native'
import { translate } from '@/core/language'
import { pictures } from '@/core/ui/pictures'
import { Spinner, useLate } from '@/core/ui/Spinner'
import { Txt } from '@/core/ui/Txt'
import { Pic } from '@/platform/Pic'

/** Long enough to be seen, and for what starts behind it. */
const shortest = 2500

interface Props {
  setCheckingUpdate: (checking: boolean) => void
}

export const StartupSplash = ({ setCheckingUpdate }: Props) => {
  const { width, height } = useWindowDimensions()
  useEffect(() => {
    const timer = setTimeout(() => setCheckingUpdate(false), shortest)
    return () => clearTimeout(timer)
  }, [])
  const isSlow = useLate(6000)
  const side = Math.min(width, height)
  return (
    <ScrollView scrollEnabled={side >= 600} style={styles.page} contentContainerStyle={styles.content}>
      <Pic
        source={pictures['tolvarinLogo2.png']}
        resizeMode="contain"
        style={{ width: side * 0.25, height: side * 0.25, marginTop: side * 0.6 }}
        alt="Tolvarin"
      />
      <Spinner style={{ marginTop: side * 0.4 }} />
      {isSlow ? <Txt kind="small">{translate('serverSlow')}</Txt> : null}
    </ScrollView>
  )
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: '#fff' },
  content: { alignItems: 'center' },
})

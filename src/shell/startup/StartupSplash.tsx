import { useEffect } from 'react'
import { Image, ScrollView, StyleSheet, useWindowDimensions } from 'react-native'
import { pictures } from '@/core/ui/pictures'
import { Spinner } from '@/core/ui/Spinner'

/** Long enough to be seen, and for what starts behind it. */
const shortest = 2500

interface Props {
  /** The shortest time is still running. */
  checkingUpdate: boolean
  setCheckingUpdate: (checking: boolean) => void
}

export const StartupSplash = ({ checkingUpdate, setCheckingUpdate }: Props) => {
  const { width, height } = useWindowDimensions()
  useEffect(() => {
    const timer = setTimeout(() => setCheckingUpdate(false), shortest)
    return () => clearTimeout(timer)
  }, [])
  const side = Math.min(width, height)
  return (
    <ScrollView scrollEnabled={side >= 600} style={styles.page} contentContainerStyle={styles.content}>
      <Image
        source={pictures['tolvarinLogo2.png']}
        resizeMode="contain"
        style={{ width: side * 0.25, height: side * 0.25, marginTop: side * 0.6 }}
        alt="Tolvarin"
      />
      {checkingUpdate ? <Spinner style={{ marginTop: side * 0.4 }} /> : null}
    </ScrollView>
  )
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: '#fff' },
  content: { alignItems: 'center' },
})

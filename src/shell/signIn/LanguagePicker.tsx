import { useState } from 'react'
import { StyleSheet } from 'react-native'
import { Fonts } from '@/core/config'
import { LoaderModal } from '@/core/dialogs'
import { globValue } from '@/core/globValue'
import { getLanguageJson, initLanguage, translate, useLanguage } from '@/core/language'
import type { Dict } from '@/core/types'
import { gutter, Icon, Press, palette, radius, Sheet, space, Txt, touch } from '@/core/ui'

const ownNames: Dict<string> = {
  mn: 'Монгол',
  en: 'English',
  ru: 'Русский',
  zh: '中文',
  ja: '日本語',
  ko: '한국어',
  de: 'Deutsch',
}
/** Before a company is chosen, and for companies that list none. */
const builtIn: Dict[] = [{ shortcode: 'mn' }, { shortcode: 'en' }]

const take = async (code: string) => {
  LoaderModal.show()
  await initLanguage(code, await getLanguageJson(code).catch(() => ({})))
  LoaderModal.hide()
}

export const ChangeLanguagePicker = () => {
  const [open, setOpen] = useState(false)
  const current = useLanguage()
  const listed: Dict[] = globValue.customerConfig?.lang ?? []
  return (
    <>
      <Press
        label={`${translate('language')}: ${current.toUpperCase()}`}
        testID="language"
        style={styles.button}
        onPress={() => setOpen(true)}
      >
        <Txt style={styles.code}>{current.toUpperCase()}</Txt>
        <Icon name="chevron-down" size={11} color="#fff" />
      </Press>
      {open ? (
        <Sheet title={translate('language')} onClose={() => setOpen(false)}>
          {(listed.length ? listed : builtIn).map(({ shortcode, name }) => {
            const code = shortcode || 'mn'
            const ownName = ownNames[code] ?? name
            return (
              <Press
                key={code}
                aria-selected={code === current}
                style={styles.row}
                onPress={() => {
                  setOpen(false)
                  if (code !== current) void take(code)
                }}
              >
                <Txt style={styles.name}>{ownName || code.toUpperCase()}</Txt>
                {ownName ? <Txt kind="label">{code.toUpperCase()}</Txt> : null}
                <Icon name="check" size={16} color={code === current ? palette.success : 'transparent'} />
              </Press>
            )
          })}
        </Sheet>
      ) : null}
    </>
  )
}

const styles = StyleSheet.create({
  button: {
    minHeight: touch,
    minWidth: 64,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.s,
    paddingHorizontal: space.m,
    borderRadius: radius.round,
    backgroundColor: 'rgba(255, 255, 255, 0.14)',
  },
  code: { color: '#fff', fontFamily: Fonts.nunitoBold },
  row: {
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    paddingHorizontal: gutter,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderColor: palette.line,
  },
  name: { flex: 1 },
})

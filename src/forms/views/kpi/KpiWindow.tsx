import { useEffect } from 'react'
import { StyleSheet, View } from 'react-native'
import { PlaceContext } from '@/controls/field'
import { translate, useLanguage } from '@/core/language'
import { currentRouteName, popRoute } from '@/core/navigationRef'
import { barInk, ErrorState, Guard, Header, Icon, palette, space } from '@/core/ui'
import { onBackPress } from '@/platform/backButton'
import { startFocus } from '@/platform/focus'
import { type KpiTemplateConfig, pagesOf } from '../../kpi/template'
import { formPlace } from '../../places'
import { publishData, publishEditedRow } from '../../publish'
import type { FormSession } from '../../session'
import { FormPage } from '../FormPage'
import { Pager } from '../Pager'
import { KpiPageView } from './KpiForm'

interface Params {
  form: FormSession
  template: KpiTemplateConfig
}

/** The grid of a row, page by page over the form. What is filled in belongs to the row, and is saved with its form. */
export const KpiWindow = ({ route }: { route: { params?: Params } }) => {
  useLanguage()
  const { form, template } = route.params ?? {}
  const leave = () => {
    if (form) {
      publishData(form)
      publishEditedRow(form)
    }
    if (currentRouteName() === 'KpiWindow') popRoute()
    return true
  }
  useEffect(() => onBackPress(leave), [])
  useEffect(startFocus, [])
  if (!form) return null
  const pages = pagesOf(template)
  return (
    <View role="main" style={styles.screen}>
      <Header
        title={template?.name ?? ''}
        renderLeft={() => <Icon name="arrow-left" color={barInk()} />}
        onPressLeft={leave}
      />
      <Guard instead={(again) => <ErrorState text="screenBroken" onRetry={again} />}>
        <PlaceContext.Provider value={formPlace(form)}>
          <FormPage isOver>
            <View key={template?.id} style={styles.pages}>
              <Pager
                count={pages.length}
                draw={(index) => <KpiPageView form={form} page={pages[index]} />}
                end={{ title: translate('save'), onPress: leave }}
              />
            </View>
          </FormPage>
        </PlaceContext.Provider>
      </Guard>
    </View>
  )
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: palette.card },
  pages: { paddingTop: space.l },
})

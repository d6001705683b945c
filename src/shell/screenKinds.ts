import { ACTION_TYPE_ID as TYPE } from '@/core/actionTypes'
import { CustomAlert } from '@/core/dialogs'
import { registerScreens } from '@/core/screens'
import type { MenuItem, ScreenConfig, ScreenLoad } from '@/core/types'
import { palette } from '@/core/ui'
import { asList, isBlank } from '@/core/values'
import { getWidgetDV, templateNamed } from '@/themes'
import { screenId } from './items'
import { MenuCards } from './MenuGrid'

const cardList = (item: MenuItem): ScreenLoad => {
  const config: ScreenConfig = {
    metadataid: screenId(item),
    // A menu may bring a template of its own; the rest look alike.
    menuCards: isBlank(item.widgetcode) ? 'plain' : 'template',
    widget: isBlank(item.widgetcode) ? templateNamed('CardLinkW2') : getWidgetDV(String(item.widgetcode), item),
    ShowColumn: [
      { paramrealpath: 'name', position: '2', isshow: '1' },
      { paramrealpath: 'photoname', position: '1', isshow: '1', datatype: 'file' },
    ],
    jsonConfig: { bodyStyle: { backgroundColor: palette.ground } },
    actionmetadataid: '',
    actionmetatypeid: '',
    isDataView: '1',
    title: item.translatedname || item.name,
  }
  const data = asList<MenuItem>(item.child).map((child) => ({ ...child, selectType: 'menu' }))
  return { config, data, expression: {} }
}

/** The menus themselves. Those with a template of their own are drawn as a list. */
registerScreens(
  {
    name: 'menu',
    opens: [TYPE.MENU],
    load: async ({ item }) => (asList(item.child).length ? cardList(item) : undefined),
    fits: ({ menuCards }) => menuCards === 'plain',
    Body: MenuCards,
  },
  {
    name: 'package',
    opens: [TYPE.PACKAGE],
    load: async () => {
      const messageTitle = 'packagesLater'
      CustomAlert.show({ message: 'warning', messageTitle })
      return { config: {}, data: [] }
    },
  },
)

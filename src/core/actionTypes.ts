/** What kind of screen a menu item opens. Two ids are numbers and never equal their texts. */
export const ACTION_TYPE_ID = {
  DATAVIEW: '200101010000016',
  PROCESS: '200101010000011',
  CALENDAR: '200101010000027',
  WORKSPACE: '200101010000034',
  PACKAGE: '200101010000033',
  PAGE: '200101010000044',
  LAYOUT: '200101010000036',
  MENU: '200101010000025',
  DATASTANDARTCHILDMENU: '1120',
  DASHBOARD: '1060',
  CHART: '1070',
  BUSINESS_GLOSSARY: '123456',
  BUSINESS_GLOSSARY_Function: '2009',
  DATASTANDART_INSERT: 'dataStandartInsert',
  DATASTANDART_UPDATE: 'dataStandartUpdate',
  DATASTANDART_PRODUCT: 'dataStandartProduct',
  DATASTANDART_PROCESS: 'dataStandartProcess',
  DATASTANDART_READ: 'dataStandartRead',
  DATASTANDART_SEMANTICID: 231,
  DATASTANDART_CHECKLIST: 44,
  DATASTANDART_METHOD: '2008',
  DATASTANDART_DATASET: '16641793815766',
  DATASTANDART_CONFIG: '2026',
  DATASTANDART_MENU: '6',
  DATASTANDART_PAGE: '2020',
} as const

const texts = new Set<unknown>(Object.values(ACTION_TYPE_ID).filter((id) => typeof id === 'string'))

/** The id as the table has it: servers also write those that are texts there as numbers. */
export const actionTypeOf = <Id>(id: Id): Id | string =>
  typeof id === 'number' && texts.has(String(id)) ? String(id) : id

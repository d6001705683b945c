import { ReportTemplateModal } from '@/controls/bill/ReportTemplateModal'
import { CustomAlert, LoaderModal, whileWaiting } from '@/core/dialogs'
import { globValue } from '@/core/globValue'
import { serverData } from '@/core/request'
import { getWidth } from '@/core/sizes'
import type { Dict, ServerResponse } from '@/core/types'
import { isBlank, isEmpty } from '@/core/values'

const printOptions = {
  numberOfCopies: '1',
  isPrintNewPage: '1',
  isSettingsDialog: '0',
  isShowPreview: '1',
  isPrintPageBottom: '0',
  isPrintPageRight: '0',
  pageOrientation: 'portrait',
  isPrintSaveTemplate: '1',
  paperInput: 'portrait',
  pageSize: 'a5',
  printType: '1col',
}

/** Shows the bill, which the server gives as a picture. */
export const renderHtmlBill = (bill: unknown) => {
  if (isEmpty(bill)) {
    LoaderModal.hide()
    CustomAlert.show({ message: 'error', messageTitle: 'alert' })
  } else ReportTemplateModal.show(String(bill))
}

/** Has the server draw the bill of a saved record. */
export const getBillData = async (record: Dict | undefined, templateId: unknown, metadataId: unknown) => {
  const opener: Dict = globValue.config ?? {}
  const template = isBlank(templateId) ? opener.templatemetadataid : templateId
  const parameter = {
    print_options: { ...printOptions, templatemetaid: template, templateIds: template },
    dataRow: { 0: record },
    metaDataId: isBlank(metadataId) ? opener.metadataid : metadataId,
    isimage: '1',
    imageWidth: getWidth(),
  }
  await askForBill({ url: 'mdtemplate/printByProcess', parameter })
}

/** Asks until the bill is there or the user gives it up: it can be had only now. */
const askForBill = async (parameters: Dict): Promise<void> => {
  globValue.printerBillData = {}
  const read = await whileWaiting((signal) =>
    serverData('getReportTemplate', parameters, '', { quiet: true, signal }).then(
      ({ response }) => response,
      ({ message }: Error): ServerResponse['response'] => ({ status: 'error', message }),
    ),
  )
  // A user who only hears that something has failed, or nothing, saves or pays once more.
  if (!read) {
    CustomAlert.show({ messageTitle: 'success', message: 'savedWithoutBill', lasting: true })
    return
  }
  const { status, result, message, text } = read.result
  if (status === 'success' && !isEmpty(result)) {
    globValue.printerBillData = { image: result }
    return renderHtmlBill(result)
  }
  CustomAlert.show({
    type: 'dialog',
    messageTitle: 'savedWithoutBill',
    // A server that is busy is no matter of the configuration: its own reason comes first.
    message: message || text || 'checkBillConfig',
    answers: { no: 'close', yes: 'billAgain' },
    lasting: true,
    handler: () => {
      CustomAlert.hide()
      return askForBill(parameters)
    },
  })
}

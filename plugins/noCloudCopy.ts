import { type ConfigPlugin, withAppDelegate } from 'expo/config-plugins'
import { insertBefore, launched } from './insertBefore.ts'

const exclude = `    // The company's records don't go to the user's own cloud.
    var records = FileManager.default.urls(for: .documentDirectory, in: .userDomainMask)[0]
    var values = URLResourceValues()
    values.isExcludedFromBackup = true
    try? records.setResourceValues(values)
`

/** What `allowBackup` says to Android phones. */
const noCloudCopy: ConfigPlugin = (config) =>
  withAppDelegate(config, (app) => {
    app.modResults.contents = insertBefore(app.modResults.contents, launched, exclude)
    return app
  })

export default noCloudCopy

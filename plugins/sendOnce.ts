import { readFileSync, writeFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { type ConfigPlugin, withMainApplication } from 'expo/config-plugins'

const start = '    loadReactNative(this)\n'

/** Puts SendOnce.kt into the Android project and makes it the maker of HTTP clients. */
const sendOnce: ConfigPlugin = (config) =>
  withMainApplication(config, ({ modResults, ...rest }) => {
    const { contents, path } = modResults
    if (!contents.includes(start)) throw new Error('MainApplication has no place for SendOnce')
    const source = readFileSync(join(__dirname, 'SendOnce.kt'), 'utf8')
    const home = /^package .*\n/.exec(contents)?.[0] ?? ''
    writeFileSync(join(dirname(path), 'SendOnce.kt'), `${home}\n${source}`)
    const line = '    OkHttpClientProvider.setOkHttpClientFactory(SendOnce(this))\n'
    const changed = contents.includes(line)
      ? contents
      : contents
          .replace(start, line + start)
          .replace(
            'import com.facebook.react.PackageList\n',
            (first) => `${first}import com.facebook.react.modules.network.OkHttpClientProvider\n`,
          )
    return { ...rest, modResults: { ...modResults, contents: changed } }
  })

export default sendOnce

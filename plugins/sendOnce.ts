import { readFileSync, writeFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { type ConfigPlugin, withMainApplication } from 'expo/config-plugins'
import { insertBefore } from './insertBefore.ts'

const place = '    loadReactNative(this)\n'
const start = '    SendOnce.start(this)\n'

/** Puts SendOnce.java into the Android project and starts it before anything is sent. */
const sendOnce: ConfigPlugin = (config) =>
  withMainApplication(config, ({ modResults, ...rest }) => {
    const { contents, path } = modResults
    const source = readFileSync(join(__dirname, 'SendOnce.java'), 'utf8')
    const home = /^package (.*)\n/.exec(contents)?.[1]
    writeFileSync(join(dirname(path), 'SendOnce.java'), `package ${home};\n\n${source}`)
    return { ...rest, modResults: { ...modResults, contents: insertBefore(contents, place, start) } }
  })

export default sendOnce

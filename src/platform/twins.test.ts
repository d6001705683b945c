import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'

const source = join(__dirname, '..')
const exported = (file: string) =>
  [...readFileSync(join(source, file), 'utf8').matchAll(/^export (?:async )?(?:const|let|function|class) (\w+)/gm)].map(
    ([, name]) => name,
  )

// Types are checked for phones only: in a browser a missing one would be called all the same.
test('what a file for phones offers, its twin for browsers offers too', () => {
  const files = readdirSync(source, { recursive: true, encoding: 'utf8' })
  const missing = files.flatMap((twin) => {
    const own = ['.ts', '.tsx'].map((end) => twin.replace(/\.web\.tsx?$/, end)).find((file) => files.includes(file))
    if (!/\.web\.tsx?$/.test(twin) || !own) return []
    return exported(own)
      .filter((name) => !exported(twin).includes(name))
      .map((name) => `${twin}: ${name}`)
  })
  expect(missing).toEqual([])
})

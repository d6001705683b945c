// `npm run build`: the browser app into dist/web.
import { buildWeb, installPackages, main } from './project.mjs'

main(async () => {
  await installPackages()
  await buildWeb()
  console.log('The browser app is in dist/web.')
})

/** Turns "font-size:12px;color:red;" into the members of a style record: `fontSize:"12px",color:red,`. */
export const styleText = (css: string) =>
  css
    .split(';')
    .filter((declaration) => declaration.includes(':'))
    .map((declaration) => {
      const colon = declaration.indexOf(':')
      const [name, value] = [declaration.slice(0, colon).trim(), declaration.slice(colon + 1).trim()]
      const member = name.replace(/-+(.)/g, (_, letter: string) => letter.toUpperCase())
      return `${member}:${member === name && !/[,"]/.test(value) ? value : JSON.stringify(value)},`
    })
    .join('')

// A browser knows all 2,231 names itself. It never gets a "<", so that no text can become an element; and no line end, which
// it would write in its own way.
export const withoutCodes = (text: string): string => {
  const reader = document.createElement('span')
  return text.replace(/&[^<\r]*/g, (piece) => {
    reader.innerHTML = piece
    return reader.textContent
  })
}

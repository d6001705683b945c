// A user who presses whatever the screen offers: menus, rows, fields, buttons, sometimes twice, too early, or the way back.

/** Numbers between 0 and 1, the same ones for the same seed. */
const numbers = (seed) => () => {
  seed = (seed + 0x6d2b79f5) | 0
  let mixed = Math.imul(seed ^ (seed >>> 15), 1 | seed)
  mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)
  return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32
}

/** How much each kind of thing draws the user, whatever their number. The user knows the names of things in one language. */
const draws = {
  language: 0,
  answer: 30,
  empty: 12,
  save: 10,
  deed: 8,
  refresh: 2,
  option: 8,
  row: 4,
  button: 4,
  tab: 3,
  field: 1,
  back: 4,
  exit: 0.1,
}

const saves = /^(Хадгалах|Илгээх|Батлах|Төлбөр бүртгэх|Хадгалаад хэвлэх|Ирсэн|Явсан)$/
const deeds = /^(Нэмэх|Үйлдэл|Засах|Устгах)$/
const ways = /^(Буцах|Хаах|Нүүр)$/
const kindOf = ({ role, name, isEmpty, isRow, isAnswer }) => {
  if (isAnswer) return 'answer'
  if (isEmpty) return 'empty'
  if (role === 'text' || role === 'combobox') return 'field'
  if (role === 'tab') return 'tab'
  if (role !== 'button') return 'option'
  if (ways.test(name)) return 'back'
  if (name === 'Гарах') return 'exit'
  if (name === 'Шинэчлэх') return 'refresh'
  if (name.startsWith('Хэл: ')) return 'language'
  if (saves.test(name)) return 'save'
  if (deeds.test(name)) return 'deed'
  return isRow ? 'row' : 'button'
}

/** Runs in the page: what lies in front and can be pressed, and whether the app asks to wait. */
const look = () => {
  const visible = (element) => element.checkVisibility({ visibilityProperty: true })
  const roles = 'button tab option checkbox radio switch combobox'.split(' ').map((role) => `[role=${role}]`)
  const things = []
  for (const element of document.querySelectorAll(['button, a[href], input, textarea', ...roles].join())) {
    const { left, top, right, bottom } = element.getBoundingClientRect()
    if (element.disabled || element.ariaDisabled === 'true') continue
    // What lies over a part of it leaves the rest to press on.
    const at = [0.5, 0.95, 0.05]
      .map((part) => ({ x: left + part * (right - left), y: top + 0.5 * (bottom - top) }))
      .find(({ x, y }) => element.contains(document.elementFromPoint(x, y)))
    if (!at) continue
    const isText = /^(input|textarea)$/i.test(element.tagName) && element.type !== 'checkbox' && !element.readOnly
    // Icons are letters without a name.
    const text = isText ? element.value : element.textContent.replace(/[\ue000-\uf8ff]/g, '')
    things.push({
      ...at,
      name: element.ariaLabel ?? text.slice(0, 60),
      role: isText ? 'text' : (element.role ?? 'button'),
      isEmpty: isText ? !text : element.role === 'combobox' && /^Сонгох/.test(text),
      isNumber: /decimal|numeric/.test(element.inputMode),
      isRow: !!element.closest('[data-testid^="row-"]'),
      isAnswer: !!element.closest('[role=alertdialog]'),
    })
  }
  return {
    things,
    isBusy: [...document.querySelectorAll('[role=progressbar]:not([aria-valuenow])')].some(visible),
    title: [...document.querySelectorAll('h1, [role=heading]')].findLast(visible)?.textContent ?? '',
    message: document.querySelector('[role=alertdialog]')?.textContent ?? '',
  }
}

/** Runs in the page: what is typed on the screen, and whether the app would ask before it is lost. */
const typed = () => {
  const leaving = new Event('beforeunload', { cancelable: true })
  window.dispatchEvent(leaving)
  const boxes = [...document.querySelectorAll('input:not([type=password], [type=checkbox]), textarea')]
  const texts = boxes.filter((box) => box.value && box.checkVisibility({ visibilityProperty: true }))
  return { isUnsaved: leaving.defaultPrevented, texts: texts.map(({ value }) => value) }
}

const patience = 35_000

/** `lost` is told of work that was there before the session ended, and is not after the next sign-in. */
export const openUser = async (page, seed, lost) => {
  // Calls, mail and maps leave the app; the question of the browser whether they may would take every press from then on.
  await page.addInitScript(() => {
    window.open = () => null
    window.navigation.addEventListener('navigate', (event) => {
      if (!event.destination.url.startsWith('http')) event.preventDefault()
    })
  })
  await page.reload()
  const random = numbers(seed)
  const one = (list) => list[Math.floor(random() * list.length)]
  const by = (share) => random() < share

  /** Waits until the app has something to offer. Tells what is wrong when it never does. */
  const calm = async () => {
    const start = Date.now()
    for (;;) {
      const seen = await page.evaluate(look)
      if (!seen.isBusy && seen.things.some(({ role }) => role !== 'text')) return seen
      if (Date.now() - start > patience) return { ...seen, trouble: seen.isBusy ? 'endless spinner' : 'no way on' }
      await page.waitForTimeout(100)
    }
  }

  const press = ({ x, y }) => page.mouse.click(x, y)
  const fill = async (thing, text) => {
    await press(thing)
    await page.keyboard.press('ControlOrMeta+a')
    await page.keyboard.type(text)
  }
  const words = ['ан', 'Дархан', 'Бат 12', '7']
  const textFor = ({ isNumber }) => (isNumber ? String(Math.ceil(random() * 90)) : one(words))

  const nameField = ({ name }) => name === 'Нэвтрэх нэр'
  const signIn = async (things, name) => {
    await fill(things.find(nameField), name)
    await fill(things.find((thing) => thing.name === 'Нууц үг') ?? things.find(nameField), `${name}123`)
    await page.keyboard.press('Enter')
  }

  /** The user who is signed in, and what was typed before the last press. */
  let user = 'bold'
  let before = { isUnsaved: false, texts: [] }
  let resumed = 0
  let wentBack = false
  /** The last deed leads away from nothing that is typed: "typed", or "refreshed", after which each text must be there. */
  let stays = ''
  /** In the middle of something, the user signs in again, and finds it as it was. */
  const comeBack = async (things) => {
    const { isUnsaved } = await page.evaluate(typed)
    if (!isUnsaved) user = one(['bold', 'bold', 'tuya'])
    await signIn(things, user)
    await page.waitForTimeout(300)
    const seen = await calm()
    if (!isUnsaved || seen.message || seen.things.some(nameField)) return
    const now = await page.evaluate(typed)
    // The last press may have changed one field. Of several branches, one has to be chosen first.
    const missing = before.texts.filter((text) => !now.texts.includes(text))
    resumed++
    if (!now.isUnsaved) lost('a half-filled form is gone after the sign-in')
    else if (user === 'bold' && missing.length > 1) lost(`after the sign-in a form lacks ${missing.join(', ')}`)
  }

  const choose = (things) => {
    const kinds = Map.groupBy(things, kindOf)
    const sum = [...kinds.keys()].reduce((total, kind) => total + draws[kind], 0)
    let left = random() * sum
    for (const [kind, members] of kinds) {
      left -= draws[kind]
      // The last answer of a question is the one that goes on.
      if (left < 0) return kind === 'answer' && by(0.7) ? members.at(-1) : one(members)
    }
  }

  return {
    by,
    one,
    hasTyped: () => before.isUnsaved,
    /** How often the user has come back to what was half done when the session ended. */
    resumed: () => resumed,
    calm,
    /** The sign-in page is in front. */
    isOutside: ({ things }) => things.some(nameField),
    /** Whether the last press was a way back. */
    hasGoneBack: () => wentBack,
    /** Does one thing more, and tells which. */
    act: async () => {
      const { things, title, message } = await page.evaluate(look)
      stays = ''
      if (!things.length) return 'waited'
      if (!message && things.some(nameField)) {
        await comeBack(things)
        return `signed in as ${user}`
      }
      if (!message) before = await page.evaluate(typed)
      if (by(0.1)) {
        await page.mouse.move(195, 500)
        await page.mouse.wheel(0, one([-3000, 400, 1500, 6000]))
        return 'scrolled'
      }
      // On the first screen that is the way out.
      if (!message && by(0.08) && !things.some(({ name }) => name === 'Гарах')) {
        wentBack = true
        if (by(0.7)) await page.goBack()
        else await page.keyboard.press('Escape')
        return `went back from "${title}"`
      }
      const thing = choose(things) ?? things[0]
      // The answer to a question is part of the way.
      if (!thing.isAnswer) wentBack = kindOf(thing) === 'back'
      const place = `${thing.role} "${thing.name}" on "${title}"`
      if (thing.role === 'text') {
        await fill(thing, textFor(thing))
        if (by(0.3)) await page.keyboard.press('Enter')
        else stays = 'typed'
        return `typed into ${place}`
      }
      const isTwice = by(0.1)
      if (!message && kindOf(thing) === 'refresh') stays = 'refreshed'
      await page.mouse.click(thing.x, thing.y, { clickCount: isTwice ? 2 : 1 })
      return `pressed ${isTwice ? 'twice ' : ''}${place}`
    },
    /** Whether something typed is gone, although the user has done nothing that leads away from it. */
    hasLost: async () => {
      if (!stays || !before.isUnsaved) return false
      const { isUnsaved, texts } = await page.evaluate(typed)
      return !isUnsaved || (stays === 'refreshed' && before.texts.some((text) => !texts.includes(text)))
    },
    /** Presses what has the name; false when there is no such thing. */
    open: async (name) => {
      const thing = (await calm()).things.find((thing) => thing.name === name)
      if (!thing) return false
      await press(thing)
      await page.waitForTimeout(200)
      await calm()
      return true
    },
    /** Goes back to the main menu, whatever lies over it. Tells the last steps and what was offered when it gives up. */
    goHome: async () => {
      const steps = []
      for (let step = 0; step < 60; step++) {
        const { things, title, message, trouble } = await calm()
        if (trouble)
          return `${trouble} on the way to the main menu, which went\n      ${steps.slice(-10).join('\n      ')}\n`
        const find = (name) => things.find((thing) => thing.name === name)
        // The side menu covers a part of the tiles.
        if (title === 'Меню' && !message && find('Мэдээ')) return undefined
        const names = things.map(({ name }) => name).slice(0, 12)
        if (!message && things.some(nameField)) {
          user = 'bold'
          await signIn(things, user)
          steps.push('signed in')
        } else {
          const answers = things.filter(({ isAnswer }) => isAnswer)
          const thing = answers.at(-1) ?? find('Нүүр') ?? find('Хаах') ?? find('Буцах') ?? find('Цэс') ?? one(things)
          await press(thing)
          if (thing.name === 'Цэс') {
            // The side menu stays where it was scrolled to, and its way home is the first entry.
            await page.waitForTimeout(500)
            await page.mouse.move(100, 420)
            await page.mouse.wheel(0, -20_000)
          }
          steps.push(
            `"${thing.name}" on "${title}"${message && ` under "${message.slice(0, 80)}"`} of ${names.join(' | ')}`,
          )
        }
        await page.waitForTimeout(200)
      }
      return `the way to the main menu, which went\n      ${steps.slice(-10).join('\n      ')}\n`
    },
  }
}

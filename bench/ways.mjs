// What a user remembers of the screens that they leave: whatever is another way when they come back is a lie to them.

/** Runs in the page: the screen in front, and how many lie below it. Nothing while something covers it. */
const look = () => {
  const isShown = (element) => element.checkVisibility({ visibilityProperty: true, opacityProperty: true })
  const all = (selector, within = document) => [...within.querySelectorAll(selector)].filter(isShown)
  const screen = all('[role=main]').at(-1)
  const covers = '[role=dialog], [role=alertdialog], [role=progressbar]:not([aria-valuenow])'
  if (!screen || screen.closest('[inert]') || all(covers).length) return undefined

  /** The app's title bar follows the list of screens below, and React keeps what it follows. */
  const below = () => {
    const root = document.getElementById('root')
    const fibers = [root[Object.keys(root).find((key) => key.startsWith('__reactContainer'))].stateNode.current]
    while (fibers.length) {
      const fiber = fibers.pop()
      for (let hook = fiber.memoizedState; hook?.queue !== undefined; hook = hook.next) {
        const { queue, memoizedState: value } = hook
        if (queue?.getSnapshot && Array.isArray(value) && value.every((entry) => entry.openedAs)) return value.length
      }
      fibers.push(...[fiber.sibling, fiber.child].filter(Boolean))
    }
  }
  const inSight = (element) => {
    const { left, top, right, bottom, width, height } = element.getBoundingClientRect()
    return width && height && right > 0 && left < innerWidth && bottom > 0 && top < innerHeight
  }
  const clock = new Date().toTimeString().slice(0, 5)
  const texts = []
  const nodes = document.createTreeWalker(screen, NodeFilter.SHOW_TEXT)
  while (nodes.nextNode()) {
    const { data, parentElement } = nodes.currentNode
    // Icons are letters without a name. A clock goes on.
    const text = data.replace(/[\ue000-\uf8ff]/g, '').trim()
    if (!text || text === clock || !isShown(parentElement) || !inSight(parentElement)) continue
    const { left, top, bottom } = parentElement.getBoundingClientRect()
    // Heights are measured anew, to fractions of a point.
    const isAtEdge = Math.min(bottom, innerHeight - top) < 4
    texts.push({ text, left, top, isAtEdge })
  }
  texts.sort((one, other) => Math.round(one.top - other.top) || Math.round(one.left - other.left))
  const fields = all('input:not([type=password]), textarea, [role=combobox], [aria-checked]', screen).filter(inSight)
  return {
    depth: below() + document.querySelectorAll('[role=main]').length - 1,
    title: all('h1', screen)[0]?.textContent ?? '',
    marked: all('[role=tab][aria-selected=true]').map((tab) => tab.ariaLabel ?? tab.textContent),
    values: fields.map((field) => field.ariaChecked ?? field.value ?? field.textContent),
    texts,
    /** What is typed there counts when the user goes on. */
    isTyping: !!document.activeElement?.matches('input, textarea'),
  }
}

/** The screen once nothing on it moves or comes any more. */
const settled = async (page) => {
  for (let before, tries = 0; ; tries++) {
    const now = await page.evaluate(look)
    const text = JSON.stringify(now)
    if (text === before || tries > 20) return now
    before = text
    await page.waitForTimeout(200)
  }
}

const without = (list, others) => {
  const left = [...others]
  return list.filter((one) => {
    const at = left.indexOf(one)
    if (at >= 0) left.splice(at, 1)
    return at < 0
  })
}

const differences = (before, now) => {
  const edges = [...before.texts, ...now.texts].filter(({ isAtEdge }) => isAtEdge).map(({ text }) => text)
  const words = ({ texts }) => texts.map(({ text }) => text).filter((text) => !edges.includes(text))
  const parts = {
    title: [[before.title], [now.title]],
    'marked tabs': [before.marked, now.marked],
    values: [before.values, now.values],
    texts: [words(before), words(now)],
  }
  const found = Object.entries(parts).flatMap(([name, [old, fresh]]) => {
    const [gone, come] = [without(old, fresh), without(fresh, old)]
    return gone.length + come.length ? `${name}: "${gone.join('", "')}" became "${come.join('", "')}"` : []
  })
  if (found.length) return found
  const places = ({ texts }) => texts.filter(({ text }) => !edges.includes(text))
  const others = places(now)
  const moved = places(before).find(({ left, top }, at) => Math.hypot(left - others[at].left, top - others[at].top) > 3)
  return moved ? [`"${moved.text}" stands elsewhere`] : []
}

/** `refresh` brings the open screen's data anew, and tells whether the screen offers that. */
export const openMemory = (page, refresh) => {
  /** The screens below the open one; unknown where one press has led past them. */
  let left = []
  let now
  let changes = 0
  /** No press since the last look has gone unseen. */
  let isClear = true
  return {
    /** After whatever may change any screen. */
    forget: () => {
      left = []
      now = undefined
    },
    /**
     * Tells what is another way on a screen that the user has come back to, by a press or after a save. `made` changes of
     * records since the last look may show there: it is then right when it shows what the server has now. `isNext`: the user
     * has pressed only once since.
     */
    compare: async (hasGoneBack, made, isNext) => {
      changes += made
      isClear &&= isNext
      const screen = await settled(page)
      if (!screen) return []
      const [before, isSure] = [now, isClear]
      isClear = true
      now = { ...screen, changes }
      // One that was given up for another menu is no place to come back to.
      const isBack = hasGoneBack() || before?.changes !== changes
      if (!before || now.depth === before.depth) return []
      if (now.depth > before.depth) {
        left[before.depth] = isSure ? before : undefined
        return []
      }
      const known = left[now.depth]
      left.length = now.depth
      const found = known && isBack && isSure ? differences(known, now) : []
      if (!found.length || (known.changes === changes && !known.isTyping)) return found
      const lasting = found.filter((one) => /^(title|marked)/.test(one))
      await page.mouse.move(195, 500)
      await page.mouse.wheel(0, -100_000)
      const shown = await settled(page)
      if (!shown || !(await refresh())) return lasting
      now = { ...((await settled(page)) ?? shown), changes }
      return [...lasting, ...differences(shown, now).map((one) => `old data, ${one}`)]
    },
  }
}

import assert from 'node:assert/strict'
import { test } from 'node:test'
import type { Page } from 'playwright-core'
import { follow, openApp, openArea, rest, signIn } from './app.ts'

// What a phone keeps for its own buttons, its bars and its camera.
const phones = {
  upright: { width: 390, height: 844, insets: { top: 24, left: 0, right: 0, bottom: 48 } },
  'held sideways': { width: 844, height: 390, insets: { top: 0, left: 48, right: 48, bottom: 21 } },
}
type Insets = (typeof phones)['upright']['insets']

/** The names of what can be pressed and lies under one of them by more than a third, also when everything is scrolled to its end. */
const covered = (page: Page, insets: Insets) =>
  page.evaluate((insets) => {
    const isShown = (one: Element) => one.checkVisibility({ visibilityProperty: true, opacityProperty: true })
    const window = [...document.querySelectorAll('[role=dialog]')].filter(isShown).at(-1)
    const isUnder = (one: Element) => {
      const { left, right, top, bottom, width, height } = one.getBoundingClientRect()
      if (bottom <= 0 || top >= innerHeight || right <= 0 || left >= innerWidth) return false
      const most = Math.max(
        (Math.min(bottom, innerHeight) - Math.max(top, innerHeight - insets.bottom)) / height,
        (Math.min(bottom, insets.top) - Math.max(top, 0)) / height,
        (Math.min(right, insets.left) - Math.max(left, 0)) / width,
        (Math.min(right, innerWidth) - Math.max(left, innerWidth - insets.right)) / width,
      )
      return most > 0.34
    }
    const isUnderWhenScrolled = (one: Element) => {
      const moved: [Element, number][] = []
      for (let up = one.parentElement; up; up = up.parentElement) {
        if (up.scrollHeight <= up.clientHeight + 1 || !/auto|scroll/.test(getComputedStyle(up).overflowY)) continue
        moved.push([up, up.scrollTop])
        up.scrollTop = one.getBoundingClientRect().top < innerHeight / 2 ? 0 : up.scrollHeight
      }
      const isStill = isUnder(one)
      for (const [up, top] of moved) up.scrollTop = top
      return isStill
    }
    const kinds = ['button', 'combobox', 'checkbox', 'switch', 'tab', 'link', 'option'].map((kind) => `[role=${kind}]`)
    return [...(window ?? document).querySelectorAll(`button,a,input,textarea,${kinds}`)]
      .filter(
        (one) => isShown(one) && one.getBoundingClientRect().height > 8 && isUnder(one) && isUnderWhenScrolled(one),
      )
      .map((one) => one.getAttribute('aria-label') || one.textContent)
  }, insets)

for (const [how, { insets, ...size }] of Object.entries(phones)) {
  test(`nothing that can be pressed lies under the buttons and the camera of a phone: ${how}`, async (context) => {
    const app = await openApp({ ...size, byTouch: true })
    context.after(app.close)
    const { page } = app
    const session = await page.context().newCDPSession(page)
    const most = Object.fromEntries(Object.entries(insets).map(([side, room]) => [`${side}Max`, room]))
    await session.send('Emulation.setSafeAreaInsetsOverride', { insets: { ...insets, ...most } })
    await page.reload()
    const found: Record<string, unknown> = {}
    const look = async (place: string) => {
      await rest(page)
      const names = await covered(page, insets)
      if (names.length) found[place] = names
    }
    const button = (name: string) => page.getByRole('button', { name, exact: true }).locator('visible=true').first()
    await button('Нэвтрэх').waitFor()
    await look('sign-in')
    await signIn(page)
    await button('Ирц').waitFor()
    await look('menus without a bar below')
    await button('Цэс').click()
    await look('side menu')
    await page.keyboard.press('Escape')
    await openArea(page, 'Ажил', 'Уулзалт')
    await look('list')
    await follow(button('Нэмэх'))
    await look('form')
    await page.getByTestId('customerid').click()
    await look('choices')
    await button('Хаах').click()
    await page.getByTestId('car').getByRole('button').last().click()
    await page.getByRole('dialog', { name: 'Үсэг' }).waitFor()
    await look('letters')
    assert.deepEqual(found, {})
  })
}

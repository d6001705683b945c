import { act, renderHook } from '@testing-library/react-native'
import { isHalfFilled } from '@/forms'
import { openFormSession } from '@/forms/session'
import type { OpenSections, SectionState } from './openSections'
import { usePageTabs } from './usePageTabs'

const section = (tab: string): SectionState => {
  const config = { title: tab, actiontype: 'insert' }
  const load = { config, data: {} }
  return { record: {}, attributes: {}, title: tab, tab, reloads: false, phase: 'shown', load }
}

test('a form that is half filled in behind another tab of its page is not left unasked', async () => {
  const sections = ['Orders', 'Visit'].map(section)
  const { result, unmount } = await renderHook(() => usePageTabs({} as OpenSections, sections))
  expect([result.current.shown, isHalfFilled()]).toEqual([[sections[0]], false])
  const form = openFormSession(sections[1].load!.config)
  form.opening = { item: {} }
  await act(async () => {
    form.now.data = { purpose: 'half' }
  })
  expect(isHalfFilled()).toBe(true)
  await unmount()
  expect(isHalfFilled()).toBe(false)
})

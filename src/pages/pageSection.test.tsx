import { fireEvent, render, screen } from '@testing-library/react-native'
import { ACTION_TYPE_ID as TYPE } from '@/core/actionTypes'
import { installHosts } from '@/core/hosts'
import { OpenPage } from './openPage'
import type { OpenSections, SectionState } from './openSections'
import { PageSection } from './PageSection'

test.each([
  ['Tanks', false],
  ['Tanks of the week', true],
])('a list that shows its own name does not have it twice: %s', async (dvTitle, isNamed) => {
  const load = { config: { widget: { titleShow: '1' as const }, dvTitle }, data: {} }
  const section: SectionState = { record: {}, attributes: {}, title: 'Tanks', reloads: false, phase: 'loading', load }
  await render(<PageSection page={{} as OpenSections} index={0} section={section} />)
  expect(!!screen.queryByRole('heading', { name: 'Tanks' })).toBe(isNamed)
})

test('in a customer’s tab the way to the whole list leads to what is the customer’s', async () => {
  const open = jest.fn()
  installHosts({ navigator: { open } as never })
  const tab = { actionmetadataidws: 'w', wsConfig: { conf: {} }, selectedItem: { id: '5' } }
  const button = { label: 'All', actionmetadataid: '9', actionmetatypeid: TYPE.DATAVIEW }
  const section: SectionState = {
    record: {},
    attributes: {},
    title: 'Orders',
    button,
    reloads: false,
    phase: 'loading',
  }
  await render(<PageSection page={new OpenPage({ name: 'Overview', ...tab })} index={0} section={section} />)
  await fireEvent.press(screen.getByText('All'))
  expect(open).toHaveBeenCalledWith(expect.objectContaining({ actionmetadataid: '9', ...tab }))
})

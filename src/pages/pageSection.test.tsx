import { render, screen } from '@testing-library/react-native'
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

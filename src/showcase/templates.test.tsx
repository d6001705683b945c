/*
 * Renders the templates with sample data and checks that nothing they are given gets lost. The
 * first test only compares the looks that templates name with those that controls draw; the other
 * two mount a screen for each template and search it for texts. Failures are gathered into arrays
 * that must be empty, so a failed run names what is missing.
 */
import { cleanup, render, screen, waitFor } from '@testing-library/react-native'
import { StyleSheet } from 'react-native'
import { Provider } from 'react-redux'
import '@/controls'
import { DataViewConfigTransform } from '@/dataview'
import '@/forms/views'
import { isDrawn } from '@/controls/field'
import { AppStore } from '@/core/store'
import type { Dict } from '@/core/types'
import { asList } from '@/core/values'
import { allTemplates } from '@/themes'
import { standAlone } from './alone'
import { SampleView } from './SampleView'
import { samplesOf, shownTemplates } from './samples'

standAlone()

/** Words for a control's plain look, and buttons that the form itself places. */
const plain = ['picker', 'radio', 'checkbox', 'multiFile', 'floatingActionButton']
/** Recordings, keypads and live texts bring their own looks; places are maps by their kind of field. */
const others = ['audioRecorder', 'inputOrAudio', 'textpicker', 'weather', 'map', 'choose', 'marker']

test('whatever look a template asks for, some control has it', () => {
  const missing = allTemplates().flatMap(([name, { showFields = [], defaultFieldView = [], criterias = [] }]) =>
    [...showFields, ...defaultFieldView, ...criterias]
      .flatMap(({ rendertype, diagramtype }) => [rendertype, diagramtype])
      .filter((variant) => variant && ![...plain, ...others].includes(variant) && !isDrawn(variant))
      .map((variant) => `${name}: ${variant}`),
  )
  expect(missing).toEqual([])
})

/**
 * Called for every value in the drawn tree, also for null and plain strings, hence the optional
 * steps. Flattening is needed because a style may be a nested array.
 */
const isHidden = (part: Dict | null) => StyleSheet.flatten(part?.props?.style)?.display === 'none'
/**
 * Only values that begin with a Cyrillic capital are looked for; numbers, dates and paths may be
 * drawn in another form.
 */
const texts = /^[А-ЯЁӨҮ]/

/** Places and hours show the names only; the rest comes with a press. */
const whole = shownTemplates().filter(({ template: { type } }) => type !== 'map' && type !== 'timeTable')

test.each(whole.map((shown) => [shown.name, shown] as const))(
  '%s shows every text that it is given',
  async (_, shown) => {
    // Every sample has to render, but the texts are compared for two of them only.
    for (const sample of samplesOf(shown)) {
      await render(
        <Provider store={AppStore}>
          <SampleView sample={sample} />
        </Provider>,
      )
      const given = asList<Dict>(sample.data)[0] ?? sample.data
      const missing = () => {
        // Returning undefined drops a hidden part with all its children. A text must stand whole
        // in one node, and without quotes or line breaks, which JSON would escape.
        const drawn = JSON.stringify(screen.toJSON(), (_, part) => (isHidden(part) ? undefined : part))
        return Object.values(given).filter((value) => texts.test(String(value)) && !drawn.includes(String(value)))
      }
      // Some controls come a moment after their screen.
      if (sample.name === 'ordinary' || sample.name === 'headless') await waitFor(() => expect(missing()).toEqual([]))
      await cleanup()
    }
  },
)

/** These have no cells, or stand for something that is no text. */
const withCells = whole.filter(
  ({ isList, template: { type } }) => isList && !['calendar', 'chart', 'busSeat'].includes(type ?? ''),
)

test('a name without a place is read in every list, also where a picture or a date comes first', async () => {
  // Position 1 stays free and 'name' has no position at all, so a list has to find room for it by
  // itself.
  const columns = [['name'], ['job', '2'], ['phone', '3']].map(([path, themepositionno]) => ({
    id: path,
    paramrealpath: path,
    parampath: path,
    fieldpath: path,
    labelname: path,
    lookuptype: '',
    datatype: 'string',
    isshow: '1',
    themepositionno,
  }))
  const metadata = { meta_group_grid_options_mobile: {}, meta_group_link_mobile: {}, meta_group_config_mobile: columns }
  // A search that runs out of time adds the template's name here instead of ending the loop.
  const missing: string[] = []
  for (const { name, template } of withCells) {
    const config = { ...DataViewConfigTransform(metadata as Dict)!, title: name, widget: template }
    const data = [{ id: '1', name: 'Болормаа', job: 'Нярав', phone: '9911' }]
    await render(
      <Provider store={AppStore}>
        <SampleView sample={{ name, config, data }} />
      </Provider>,
    )
    // Some controls come a moment after their screen.
    await screen.findAllByText(/Болормаа/, { includeHiddenElements: true }).catch(() => missing.push(name))
    await cleanup()
  }
  expect(missing).toEqual([])
})

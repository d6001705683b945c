import { articleRows } from './dataview/articleRows'
import { cardGrids } from './dataview/cardGrids'
import { cardStrips } from './dataview/cardStrips'
import { carousels } from './dataview/carousels'
import { checklists } from './dataview/checklists'
import { fallbacks } from './dataview/fallback'
import { grids } from './dataview/grids'
import { menuCards } from './dataview/menuCards'
import { otherViews } from './dataview/otherViews'
import { pictureRows } from './dataview/pictureRows'
import { recordCards } from './dataview/recordCards'
import { recordRows } from './dataview/recordRows'
import { sidewaysLists } from './dataview/sidewaysLists'
import { textRows } from './dataview/textRows'
import { workflowRows } from './dataview/workflowRows'
import { articlePages } from './process/articlePages'
import { attendanceForms } from './process/attendance'
import { bandForms } from './process/bandForms'
import { entryForms } from './process/entryForms'
import { figureForms } from './process/figureForms'
import { galleryForms } from './process/galleryForms'
import { mediaForms } from './process/mediaForms'
import { parkingForms } from './process/parking'
import { paymentForms } from './process/payment'
import { plainForms } from './process/plain'
import { profilePages } from './process/profilePages'
import { profiles } from './process/profiles'
import { shopForms } from './process/shop'
import { slideForms } from './process/slides'
import { taskForms } from './process/taskForms'
import type { Entry } from './slots'

/** A file of templates, and the codes that it draws: the numbers behind "DV_theme" and "BP_theme", and names. */
interface Family {
  build: () => Record<string, Entry>
  lists?: string
  forms?: string
}

/**
 * Each family is built when one of its codes is first asked for. The first ones also hold the templates that screens
 * ask for by name.
 */
export const families: readonly Family[] = [
  { build: fallbacks, lists: '113 115', forms: 'map' },
  { build: menuCards, lists: '8 118' },
  { build: textRows, lists: '45 67 76 77 78 81 82 83 89 90 97 100 112 120' },
  { build: pictureRows, lists: '12 40 44 46 51 53 65 69 71 79 84 88 91 94 95 96 98 99 101 121' },
  { build: recordRows, lists: '1 3 5 6 7 13 21 25 34 50 63 66 86' },
  { build: articleRows, lists: '4 9 19 20 37 62 64 70 72 74' },
  { build: cardGrids, lists: '10 14 16 18 23 28 30 38 49 73' },
  { build: cardStrips, lists: '2 11 15 17 24 26 27 32 33 35 36 47 48 59 75 85', forms: '16' },
  { build: workflowRows, lists: '122 124 126 127 142 143 145 161 162 163 164' },
  { build: recordCards, lists: '123 125 130 131 132 134 139 147 148 149 157 158 159 160' },
  { build: grids, lists: '29 31 39 57 61 68 87 133 138 141 151 156' },
  { build: carousels, lists: '22 42 54 56 80 128 140 152' },
  { build: sidewaysLists, lists: '41 43 52 55 58 60 92 93 129 137 146 154 155' },
  { build: otherViews, lists: '102 119 136 150 153 fileViewType' },
  { build: checklists, lists: '135', forms: '42' },
  { build: plainForms, forms: '1 2 24 38 39 45 75 77 91 104 114' },
  { build: shopForms, forms: '7 11 13 18 26' },
  { build: parkingForms, forms: '47 48 49' },
  { build: paymentForms, forms: '35 36 50 56 58 59 60' },
  { build: profilePages, forms: '6 9 17 23 25 29 37 44 62 63' },
  { build: taskForms, forms: '22 61' },
  { build: attendanceForms, forms: '4 8 33 72 90 95 96 100 115 117' },
  { build: bandForms, forms: '3 21 28 40 74' },
  { build: entryForms, forms: '10 30 57 78 79 81 83 99 102 107 110' },
  { build: articlePages, forms: '12 31 32 34 41 43 92 93 94 97 101 103 106' },
  { build: profiles, forms: '15 54 55 84 85 98 109 112 113' },
  { build: slideForms, forms: '46 51 52 53 105' },
  { build: figureForms, forms: '14 76 86 87 88 89 116' },
  { build: mediaForms, forms: '5 20 27 108 111 118 119' },
  // Without codes: the gallery shows them.
  { build: galleryForms },
]

const codesOf = ({ lists = '', forms = '' }: Family): string[] => {
  const named = (codes: string, prefix: string) =>
    codes.split(' ').flatMap((code) => (code ? (/^\d/.test(code) ? `${prefix}${code}` : code) : []))
  return [...named(lists, 'DV_theme'), ...named(forms, 'BP_theme')]
}

/** Which family draws a code. */
export const familyOf = new Map<string, Family>()
for (const family of families) {
  for (const code of codesOf(family)) {
    if (familyOf.has(code)) throw new Error(`Two families draw ${code}`)
    familyOf.set(code, family)
  }
}

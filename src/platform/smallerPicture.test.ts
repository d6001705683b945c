import { smallerPicture } from './smallerPicture'

let mockSides = { width: 4000, height: 3000 }
const mockResize = jest.fn()
jest.mock('expo-image-manipulator', () => ({
  SaveFormat: { JPEG: 'jpeg' },
  ImageManipulator: {
    manipulate: (path: string) => {
      if (path === 'broken') throw new Error('No picture')
      const saveAsync = async () => ({ uri: 'smaller' })
      const context = {
        renderAsync: async () => ({ ...mockSides, saveAsync }),
        resize: (side: object) => {
          mockResize(side)
          return context
        },
      }
      return context
    },
  },
}))
const sizeBecomes = (size: number) => {
  globalThis.fetch = (async () => ({ blob: async () => ({ size }) })) as never
}
const photo = { path: 'photo', size: 5_000_000, mime: 'image/jpeg', data: 'content' }

test('the longer side of a large photo decides, and its old content does not travel along', async () => {
  sizeBecomes(600_000)
  const smaller = { path: 'smaller', size: 600_000, mime: 'image/jpeg', data: undefined }
  expect(await smallerPicture(photo)).toEqual(smaller)
  mockSides = { width: 3000, height: 4000 }
  await smallerPicture(photo)
  expect(mockResize.mock.calls).toEqual([[{ width: 2048 }], [{ height: 2048 }]])
})

test('a picture stays that is small, cannot be read or would only grow', async () => {
  sizeBecomes(6_000_000)
  const broken = { ...photo, path: 'broken' }
  const small = { ...photo, size: 100_000 }
  const drawing = { ...photo, mime: 'image/png' }
  for (const same of [photo, broken, small, drawing]) expect(await smallerPicture(same)).toBe(same)
  sizeBecomes(600_000)
  mockSides = { width: 2000, height: 1500 }
  expect(await smallerPicture(photo)).toBe(photo)
})

test.each([
  ['image/heic', { width: 400, height: 300 }],
  ['image/heif', { width: 4000, height: 3000 }],
  ['', { width: 400, height: 300 }],
])('what only an iPhone can read (%s) becomes a JPEG, even if that is larger', async (mime, sides) => {
  sizeBecomes(600_000)
  mockSides = sides
  const own = { ...photo, mime, size: 100_000, name: 'IMG_1.HEIC' }
  expect(await smallerPicture(own)).toEqual({
    ...own,
    path: 'smaller',
    size: 600_000,
    mime: 'image/jpeg',
    data: undefined,
  })
})

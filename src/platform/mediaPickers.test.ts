import { getDocumentAsync } from 'expo-document-picker'
import { launchCameraAsync, launchImageLibraryAsync, requestCameraPermissionsAsync } from 'expo-image-picker'
import { Platform } from 'react-native'
import { captureMedia, pickDocuments, pickMedia, pickMediaFiles } from './mediaPickers'

jest.mock('expo-image-picker', () => ({
  CameraType: { back: 'back' },
  UIImagePickerPreferredAssetRepresentationMode: { Compatible: 'compatible' },
  launchCameraAsync: jest.fn(),
  launchImageLibraryAsync: jest.fn(),
  requestCameraPermissionsAsync: jest.fn(async () => ({ granted: true })),
}))
jest.mock('expo-document-picker', () => ({ getDocumentAsync: jest.fn() }))

const givenUp = { canceled: true, assets: null } as never

test('who refuses the camera learns why nothing happens', async () => {
  jest.mocked(requestCameraPermissionsAsync).mockResolvedValueOnce({ granted: false } as never)
  await expect(captureMedia('photo')).rejects.toThrow('cameraBlocked')
  expect(launchCameraAsync).not.toHaveBeenCalled()
})

test('what was picked has a kind that servers know, also where the phone names none', async () => {
  const assets = [
    { uri: 'a', type: 'video' },
    { uri: 'b' },
    { uri: 'c', mimeType: 'image/png', fileSize: 3, fileName: 'c.png' },
  ]
  jest.mocked(launchImageLibraryAsync).mockResolvedValue({ assets } as never)
  expect(await pickMediaFiles('any', true)).toEqual([
    { path: 'a', mime: 'video/mp4', size: 0, name: '' },
    { path: 'b', mime: 'image/jpeg', size: 0, name: '' },
    { path: 'c', mime: 'image/png', size: 3, name: 'c.png' },
  ])
  // An iPhone's own kinds of pictures are written anew.
  expect(jest.mocked(launchImageLibraryAsync).mock.lastCall![0]).toMatchObject({
    preferredAssetRepresentationMode: 'compatible',
    allowsMultipleSelection: true,
  })
})

test('who gives up has picked nothing', async () => {
  jest.mocked(launchImageLibraryAsync).mockResolvedValue(givenUp)
  jest.mocked(launchCameraAsync).mockResolvedValue(givenUp)
  jest.mocked(getDocumentAsync).mockResolvedValue(givenUp)
  expect([await pickMedia('photo'), await captureMedia('video'), await pickDocuments(true)]).toEqual([null, null, []])
})

test('an Android phone that still owes a picture opens neither photos nor camera: its user is told', async () => {
  jest.mocked(launchCameraAsync).mockReturnValue(new Promise(() => {}))
  void captureMedia('photo')
  await new Promise((done) => setTimeout(done, 1100))
  jest.mocked(launchImageLibraryAsync).mockResolvedValue(givenUp)
  const next = pickMedia('photo').catch(({ message }) => message)
  if (Platform.OS === 'android') expect(await next).toBe('pictureAwaited')
})

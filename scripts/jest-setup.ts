// Runs before each test file, for what every test needs of the device.
Object.assign(globalThis, (globalThis as any).nodeWeb)

const mockStores = new Map<string, Map<string, string>>()
jest.mock('expo-sqlite', () => ({
  openDatabaseSync: (name: string) => ({
    getAllSync: (query: string) => {
      const keys = [...(mockStores.get(name)?.keys() ?? [])]
      return (query.endsWith('ORDER BY rowid') ? keys : keys.sort()).map((key) => ({ key }))
    },
  }),
}))
jest.mock('expo-sqlite/kv-store', () => {
  const stores = mockStores
  class SQLiteStorage {
    private entries: Map<string, string>
    constructor(name: string) {
      this.entries = stores.get(name) ?? new Map()
      stores.set(name, this.entries)
    }
    getItemSync = (key: string) => this.entries.get(key) ?? null
    setItemSync = (key: string, value: string) => void this.entries.set(key, value)
    removeItemSync = (key: string) => this.entries.delete(key)
    getAllKeysSync = () => [...this.entries.keys()].sort()
    getItemAsync = async (key: string) => this.getItemSync(key)
    setItemAsync = async (key: string, value: string) => this.setItemSync(key, value)
    removeItemAsync = async (key: string) => this.removeItemSync(key)
  }
  return { __esModule: true, SQLiteStorage, default: new SQLiteStorage('ExpoSQLiteStorage') }
})

jest.mock('@/platform/textFiles', () => {
  const files = new Map<string, string>()
  return {
    readTextFile: async (name: string) => files.get(name) ?? null,
    writeTextFile: async (name: string, text: string) => void files.set(name, text),
    deleteTextFile: async (name: string) => void files.delete(name),
  }
})

jest.mock('@/platform/push', () => ({
  askPushPermission: async () => false,
  pushToken: async () => undefined,
  onNoticePressed() {},
}))
jest.mock('@/platform/contacts', () => ({ addContact: async () => false }))

jest.mock('@/platform/localNotices', () => ({
  prepareNotices: async () => {},
  clearBadge: async () => {},
  showNotice: async () => {},
  askForNotices() {},
  noticeOutside: () => false,
}))
process.env.EXPO_PUBLIC_PUSH_URL = ''
// Nobody answers there. A sample server that runs beside the tests would not know their session, and end it.
jest.mock('@/platform/origin', () => ({
  ...jest.requireActual('@/platform/origin'),
  defaultOrigin: () => 'http://localhost:1',
}))
jest.mock('@/platform/geofence', () => ({
  __esModule: true,
  onAreaEvent() {},
  canAskToWatch: async () => false,
  canWatch: async () => true,
  watchAreas: async () => true,
  forgetAreas: async () => {},
  mostAreas: 20,
}))
// No window slides here.
jest.mock('@/platform/windowTimes', () => ({ slide: 0, patience: 2 ** 30 }))
// What a test waits for comes a little later on a busy machine.
jest.mock('@testing-library/react-native', () => {
  const library = jest.requireActual('@testing-library/react-native')
  library.configure({ asyncUtilTimeout: 60_000 })
  return library
})

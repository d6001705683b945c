/** iOS asks by itself when Bluetooth is first used. */
export const allowBluetooth = async (): Promise<boolean> => true

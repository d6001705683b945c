// Runs before each test file, for what every test needs of the device.

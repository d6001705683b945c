// Phones draw by a measure of their own.
export {}

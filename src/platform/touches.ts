// Phones know by themselves whose movement it was.
export {}

import type { ReactNode } from 'react'
import { Text } from 'react-native'

const longest = 5000

/**
 * A browser takes four times as long for a text of twice the length, where it may break between any two letters. Pieces are
 * laid out one by one, and read the same.
 */
export const inPieces = (text: ReactNode): ReactNode =>
  typeof text === 'string' && text.length > longest
    ? text.match(/[\s\S]{1,1000}/gu)!.map((piece, index) => <Text key={index}>{piece}</Text>)
    : text

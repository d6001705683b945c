import { addressed } from '../sample'

export interface ChatMessage {
  /** "0": from the other side. */
  user: string | number
  /** "music" from the other side is a recording. */
  content: string
  dayBefore?: string
  dateTime?: string
  /** Of the bubble's left edge. */
  color?: string
  senderProfile?: string
  coworkerProfile?: string
  /** Of an own message: when it was sent, and what came with it. */
  time?: string
  pictures?: string[]
  sound?: string
}

export const samples: ChatMessage[] = [
  {
    user: '0',
    content: 'Маргаашийн хүргэлтийг 10 цагаас өмнө хийж амжих уу?',
    dayBefore: '2 өдрийн өмнө',
    dateTime: '2026.12.21 14:30',
    color: '#FFB71E',
    senderProfile: String(addressed('people/3')),
    coworkerProfile: String(addressed('people/5')),
  },
  { user: '0', content: 'music' },
  { user: '1', time: '14:42', content: 'Амжина. Жолооч 9 цагт агуулахаас гарна.' },
]

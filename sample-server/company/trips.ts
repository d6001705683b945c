import type { Area, Row } from '../definitions.ts'
import { day, maker } from './made.ts'

const destinations = ['Тэрэлж, өвлийн аялал', 'Дархан салбартай танилцах', 'Хустайн нуруу']
const rowsOfBus = 10
/** Nobody leaves on the second. */
const departure = 'substr(t.departure, 1, 16)'

/** Trips of the whole company by bus, and who sits where. */
export const trips: Area = {
  tables: {
    trip: {
      columns: { name: 'text', departure: 'datetime', booked: 'whole' },
      seed: () => destinations.map((name, place) => ({ name, departure: `${day(6 + 9 * place)} 08:00:00`, booked: 0 })),
    },
    tripseat: {
      columns: { tripid: { ref: 'trip' }, place: 'text', isfree: 'text', is_booked: 'text' },
      display: 'place',
      index: ['tripid'],
      seed: (rows) => {
        const { upTo } = maker(45)
        return rows('trip').flatMap((trip) => {
          const seats = Array.from({ length: 4 * rowsOfBus + 5 }, (_, place): Row => {
            // The guide sits in front. The signed-in user has the seat beside the guide, and cannot give back those
            // of others.
            const isOwn = place === 1
            const isTaken = place < 1 || (upTo(4) === 0 && !isOwn)
            return {
              tripid: trip.id,
              place: String(place + 1),
              isfree: isTaken ? '0' : '1',
              is_booked: isOwn ? '1' : '0',
            }
          })
          trip.booked = seats.filter(({ isfree, is_booked }) => isfree === '0' || is_booked === '1').length
          return seats
        })
      },
    },
  },
  lists: {
    trips: {
      title: 'Аялал',
      table: 'trip',
      theme: 'DV_theme81',
      sort: 'departure asc',
      press: [{ open: 'trip.update' }],
      columns: {
        name: { label: 'Аялал', at: 1 },
        departure: { label: 'Хөдлөх', at: 2, type: 'text', sql: departure },
        booked: { label: 'Захиалсан суудал', at: 3 },
      },
    },
  },
  forms: {
    trip: {
      title: 'Автобусны суудал',
      table: 'trip',
      modes: ['update'],
      message: 'Суудал захиалагдлаа',
      fields: {
        name: { label: 'Аялал', type: 'label' },
        departure: { label: 'Хөдлөх', type: 'label', sql: departure },
        booked: { label: 'Захиалсан суудал', type: 'label' },
        seats: {
          label: 'Суудал',
          rows: 'tripseat',
          link: 'tripid',
          more: { widgetconfig: "{type: 'busSeat'}", isshowadd: '0', isshowdelete: '0', isshowmultiple: '0' },
          fields: {
            place: { label: 'Дугаар', at: 1 },
            isfree: { label: 'Сул', at: 2 },
            is_booked: {},
          },
        },
      },
      change: `[seats.place].change() {
  if ([seats.is_booked] == '1') {
    [seats.is_booked] = '0';
    [booked] = Number([booked]) - 1;
  } else {
    [seats.is_booked] = '1';
    [booked] = Number([booked]) + 1;
  }
}`,
    },
  },
  menu: [{ under: 'Ажил', name: 'Аялал', icon: 'fa-bus', open: 'trips' }],
  english: {
    Аялал: 'Trip',
    Хөдлөх: 'Leaves',
    'Захиалсан суудал': 'Seats taken',
    'Автобусны суудал': 'Seats of the bus',
    'Суудал захиалагдлаа': 'The seats were booked',
    Сул: 'Free',
  },
}

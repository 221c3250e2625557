import type { Talk } from './talks'

/** Conversations of the smaller sample businesses, by client id. */
export const otherTalks: Record<string, Talk[]> = {
  '48377': [
    {
      name: 'Priya Castellanos',
      phone: '3316',
      tags: ['Check-up due'],
      unread: 1,
      talk: `
        40d 10:12 > Hi Priya, it has been six months. Shall we look after your teeth again?
        40d 10:30 < Already?? They feel the same
        40d 10:32 > That's how we like them. How about Wednesday the week after next, 8:30?
        40d 10:33 < Ok 8:30
        3h < Could I come in today? A piece of tooth just left me`,
    },
    {
      name: 'Marlon Whitfield',
      phone: '2120',
      tags: ['Braces'],
      talk: `
        2d 15:04 < The wire pokes me in the cheek
        2d 15:09 > Put a bit of the wax on it, and come by tomorrow before school. It takes two minutes.
        2d 15:11 < ok thx`,
    },
    {
      name: 'Agnes Tolliver',
      phone: '2133',
      office: 'Station Square',
      tags: ['Anxious patient'],
      talk: `
        4d 09:20 < Will Dr. Voss herself do it? I'd feel better
        4d 09:31 > She will, and you get the room with the window. You can stop at any moment.
        4d 09:40 < Thank you. I'll be brave.`,
    },
    {
      name: 'Benedict Osei',
      phone: '2147',
      talk: `
        9d 17:45 < Do you have anything on Saturdays?
        9d 17:50 > The first Saturday of each month, 9 to 12. The next one has 10:20 free.
        9d 17:52 < Mine!`,
    },
    {
      name: 'Freya Lindholm',
      phone: '2158',
      tags: ['Check-up due'],
      talk: `
        16d 11:00 R> Hi Freya, this is a reminder of your appointment with Juniper Street Dental on {workday} at 3:15 PM.
        16d 11:42 < Flossing like mad since yesterday`,
    },
  ],
  '48590': [
    {
      name: 'Priya & Biscuit',
      phone: '3316',
      tags: ['Dog'],
      talk: `
        5d 13:20 < Biscuit found a puddle. And then a second one
        5d 13:26 > We know his puddles. Tomorrow at 2?
        5d 13:27 < He says no, I say yes`,
    },
    {
      name: 'Otto Greenaway',
      phone: '3122',
      tags: ['Cat', 'Bites'],
      unread: 1,
      talk: `
        1d 09:05 > Duchess is ready, Otto. She is clean, and we are bandaged.
        1d 09:18 < She's such a sweetheart, isn't she?`,
    },
    {
      name: 'Lena Marchetti',
      phone: '3135',
      tags: ['Dog'],
      talk: `
        3d 16:40 < How short is short?
        3d 16:44 > Like this. [poodle.jpg]
        3d 16:45 < Aww! Do it`,
    },
    {
      name: 'Cyrus Pemberton',
      phone: '3149',
      tags: ['Dog'],
      talk: `
        8d 10:15 < Do you also do ponies? Asking for a small horse
        8d 10:22 > If it fits through the door, we'll talk.`,
    },
  ],
  '48402': [
    {
      name: 'Harriet Bloom',
      phone: '4115',
      tags: ['Ready for pickup'],
      unread: 1,
      talk: `
        6d 14:30 > Hi Harriet, your armchair is ready. It looks ten years younger.
        1d 10:11 < Lovely! Will it fit into a Mini?`,
    },
    {
      name: 'Solomon Reyes',
      phone: '4128',
      tags: ['Quote sent'],
      talk: `
        3d 11:05 > Six dining chairs, seat and back: $1,140 with your fabric.
        3d 18:20 < The cat has already voted for the old ones. Let me talk to her`,
    },
    {
      name: 'Maud Ellery',
      phone: '4131',
      talk: `
        11d 09:40 < Found $14 and a spoon in the sofa you brought back
        11d 09:52 > The money is yours. We were hoping to keep the spoon.`,
    },
  ],
  '48655': [
    {
      name: 'June Albright',
      phone: '5116',
      tags: ['Wedding'],
      unread: 1,
      talk: `
        2d 12:10 > Hi June, the tasting is on Saturday at 10. Three cakes, no breakfast beforehand!
        2d 12:31 < We've been training for this for years`,
    },
    {
      name: 'Café Meridian',
      phone: '5124',
      tags: ['Weekly order'],
      talk: `
        1d 16:02 < Tomorrow 40 croissants instead of 30, please
        1d 16:05 > 40 it is, at 6:15 as always.`,
    },
    {
      name: 'Percy Hollis',
      phone: '5139',
      talk: `
        7d 08:55 < Is there any rye left?
        7d 08:58 > One loaf. I'll hide it for you until noon.`,
    },
  ],
  '48702': [
    {
      name: 'Tamsin Okoro',
      phone: '6104',
      tags: ['Member'],
      talk: `
        2d 17:40 < Is there still a mat free tomorrow at seven?
        2d 17:46 > There is, and it has your name on it.`,
    },
    {
      name: 'Bruno Lindqvist',
      phone: '6118',
      office: 'Garden Room',
      tags: ['Trial class'],
      talk: `
        4d 09:12 < I can't touch my toes. May I come anyway?
        4d 09:20 > That is what we are here for. Saturday at ten?`,
    },
    {
      name: 'Hana Petrakis',
      phone: '6125',
      tags: ['Member'],
      talk: `
        6d 19:05 < I left a green bottle in the loft
        6d 19:11 > It is waiting at the desk.`,
    },
  ],
  '48718': [
    {
      name: 'Wes Abernathy',
      phone: '7103',
      tags: ['Service due'],
      talk: `
        1d 11:02 < It squeaks when I brake and when I don't
        1d 11:10 > Bring it by, we will have a listen.`,
    },
    {
      name: 'Lucia Ferrante',
      phone: '7116',
      tags: ['E-bike', 'Service due'],
      talk: `
        5d 14:30 > Your new battery is here, Lucia.
        5d 14:52 < Wonderful, the hill was winning`,
    },
  ],
  '48731': [
    {
      name: 'Corinne Adeyemi',
      phone: '8107',
      tags: ['Pupil', 'Recital'],
      talk: `
        1d 16:20 < Does Theo need to know the piece by heart?
        1d 16:31 > Only the first page. I will turn the others.`,
    },
    {
      name: 'Victor Hale',
      phone: '8112',
      tags: ['Pupil'],
      talk: `
        3d 08:45 < Could we move Thursday to five?
        3d 09:02 > Five it is.`,
    },
  ],
}

export interface Thread {
  /** The days between the thread's last repetition and the newest messages */
  daysBefore: number
  /** The days between two repetitions */
  everyDays: number
  times: number
  /** The range of {amount} */
  amounts?: [from: number, to: number]
  variants: string[]
}

/**
 * The topics of earlier months. Each comes `times` times, every `everyDays` days, with the next variant each time. A
 * line begins with the days since its variant began. {first} becomes the customer's first name, {month} the month
 * before the message's, and {amount} a sum of dollars.
 */
export const threads = {
  firstVisit: {
    daysBefore: 420,
    everyDays: 1,
    times: 1,
    variants: [
      `0d 10:05 < Hi, a friend gave me this number. Do you have time for one more?
       0d 10:22 > For a friend of a friend, always. Bring your last return and we'll take it from there.
       0d 10:24 < Thank you! Wednesday after work?
       0d 10:26 > Wednesday at 5:30 is yours, {first}.
       2d 18:20 < That was much less painful than the dentist
       2d 18:31 > I'll put that on our door.`,
      `0d 09:14 < Good morning, I found you on the map. Do you speak human or only tax?
       0d 09:20 > Mostly human, {first} 🙂 What can we do for you?
       0d 09:23 < A shoebox full of receipts needs a new home
       0d 09:25 > We have adopted many. Come by any day until 5.`,
      `0d 15:40 < Hello, is it true that the first meeting is free?
       0d 15:48 > It is, 20 minutes, and the coffee too.
       0d 15:50 < Then I'll come for the coffee. Tomorrow at 11?
       0d 15:51 > See you at 11!
       1d 12:10 > It was nice to meet you, {first}. I've sent you the list of what I need.`,
    ],
  },
  refund: {
    daysBefore: 350,
    everyDays: 1,
    times: 1,
    amounts: [180, 2400],
    variants: [
      `0d 09:02 > Hi {first}, your return is ready to sign. You'll get {amount} back.
       0d 09:30 < Whoa, I was sure I'd have to pay!
       0d 09:34 > The course you took made the difference. Sign whenever you have a minute.
       0d 21:15 < Signed from the sofa
       18d 12:40 < It's in my account. Thank you!!`,
      `0d 14:11 < Any news about my refund?
       0d 14:19 > Still "being processed". That's normal, it takes up to three weeks.
       9d 10:05 > Good news, {first}: it was sent today, {amount}.
       9d 10:09 < You made my day`,
      `0d 16:30 > {first}, I found a credit that nobody claimed for you in the last two years. Shall I correct those returns?
       0d 16:33 < Is that a trick question
       0d 16:35 > It's {amount}.
       0d 16:36 < YES`,
    ],
  },
  estimates: {
    daysBefore: 30,
    everyDays: 91,
    times: 3,
    amounts: [300, 2900],
    variants: [
      `0d 09:30 > Hi {first}, your estimated payment for this quarter is {amount}. It is due on the 15th.
       0d 11:12 < Paid online just now.
       0d 11:15 > Thank you. I've filed the confirmation.`,
      `0d 10:02 > Good morning {first}, time for the quarterly payment again: {amount}.
       0d 10:40 < Could it be less? It was a slow spring
       1d 09:12 > I've looked at your numbers. Half of it is enough this time.
       1d 09:15 < That helps more than you know.`,
      `0d 13:20 < Did I already pay this quarter? My memory says yes, my bank says maybe
       0d 13:28 > Your bank is right to doubt. It's still open, {amount} until the 15th.
       0d 13:41 < Now it's a yes from everybody.`,
    ],
  },
  books: {
    daysBefore: 24,
    everyDays: 30,
    times: 8,
    amounts: [40, 1900],
    variants: [
      `0d 09:10 > Hi {first}, your {month} books are done. Two questions are waiting in the portal.
       0d 12:34 < Answered both. One was lunch, one was also lunch`,
      `0d 10:45 < Bank statement for {month} is uploaded
       0d 11:02 S> Thank you {first}, you're the first this month.
       0d 11:03 < I want a medal
       0d 11:04 S> 🏅`,
      `0d 14:20 S> Hi {first}, there's a payment of {amount} in {month} that I can't place. Does it ring a bell?
       0d 15:01 < New laptop. The old one met a cup of tea
       0d 15:05 S> My condolences. Booked as equipment.`,
      `0d 08:55 > {first}, {month} looks good: all invoices are paid for the first time this year.
       0d 09:20 < I've become scary on the phone`,
      `0d 16:12 < Can you resend the {month} report? My partner wants to see it
       0d 16:20 > On its way to both of you. [report.pdf]
       0d 16:38 < Got it, thx`,
      `0d 11:30 S> Small thing, {first}: two receipts in {month} are from a toy store. Business?
       0d 11:52 < Waiting-room corner for the kids. Business!
       0d 11:53 S> And a nice one. Thank you.`,
      `0d 15:25 > {first}, could you look at line 14 of your {month} list? The amount looks like a phone number.
       0d 15:40 < It IS a phone number. The amount is $86
       0d 15:42 > Thank you. I'm glad I didn't book it.`,
      `0d 09:48 < Where do I put the money I lent my own company?
       0d 10:05 > Write "owner's loan", I'll do the rest. When it goes back to you, it isn't income.`,
      `0d 12:20 S> All booked for {month}, {first}. Nothing to do for you, enjoy it.
       0d 12:31 < I don't trust it but ok`,
      `0d 17:02 < Bank says a card payment of {amount} failed, can you see which?
       0d 17:10 S> The insurance, on the 3rd. They'll try again on Monday.
       0d 17:12 < Thanks, moving money over`,
      `0d 13:05 > Your {month} books are closed, {first}. Costs went down a little, well done.
       0d 17:44 < We stopped ordering lunch. Morale went down too`,
    ],
  },
  payrollQuestion: {
    daysBefore: 34,
    everyDays: 47,
    times: 4,
    variants: [
      `0d 15:10 < One of us was ill for three days, do I pay her?
       0d 15:18 > Yes, she has sick leave left. I'll enter it.
       0d 15:19 < Good. She makes the best coffee`,
      `0d 09:40 S> Hi {first}, the hours for this week are still missing.
       0d 10:15 < Sorry! Same as last week, plus 6 on Saturday
       0d 10:18 S> Thank you, payroll is on its way.`,
      `0d 12:01 < How much does a raise of $1 an hour really cost me?
       0d 12:12 > About $1.09, times 160 hours a month. So {first}, roughly $175 for each person.
       0d 12:30 < They'll get it in the new quarter`,
      `0d 16:25 < Our new hire wants to be paid in cash
       0d 16:31 > You may, but the taxes stay the same and the counting is yours.
       0d 16:33 < Bank transfer it is`,
    ],
  },
  mileage: {
    daysBefore: 42,
    everyDays: 83,
    times: 3,
    variants: [
      `0d 17:15 < 1,284 miles this quarter. Half of them looking for parking
       0d 17:22 > All of them count if a customer was at the end 🙂`,
      `0d 10:50 > Hi {first}, could you send me your mileage for {month}?
       0d 18:30 < [mileage.jpg]
       0d 18:31 < The coffee stain is not a number
       1d 09:05 > I read around it. Thank you!`,
      `0d 08:20 < New car, when do I tell you?
       0d 08:28 > Right now is perfect. Send me the contract, and note the miles on its first day.`,
    ],
  },
  invoice: {
    daysBefore: 27,
    everyDays: 68,
    times: 2,
    amounts: [120, 640],
    variants: [
      `0d 11:00 > Hi {first}, our invoice over {amount} is in your inbox. You can pay it with the link in it.
       4d 09:26 < Sorry, it was hiding in spam. Paid!
       4d 09:40 > Thank you, {first}.`,
      `0d 14:33 < Can I pay half now and half next month?
       0d 14:41 > Of course. I've noted it, no reminder will bother you until then.
       0d 14:42 < You're kind, thank you`,
      `0d 10:10 S> {first}, a friendly reminder about the {amount} from {month}.
       0d 10:55 < On it today!`,
    ],
  },
  payrollEveryWeek: {
    daysBefore: 7,
    everyDays: 7,
    times: 44,
    amounts: [3900, 5200],
    variants: [
      `0d 09:05 < Hours for this week are in the sheet
       0d 09:31 S> Thank you! That makes {amount} in total. May I run it?
       0d 09:33 < Yes please`,
      `0d 08:48 < Same hours as last week
       0d 09:02 S> Noted. {amount}, ready when you are.
       0d 09:40 < Go ahead!
       0d 09:41 S> Done, the money is there tonight.`,
      `0d 10:12 S> Good morning Marguerite, may I have the hours?
       0d 10:50 < Five minutes, the oven is full
       0d 11:25 < Here they are
       0d 11:30 S> {amount}, approved?
       0d 11:31 < Approved`,
      `0d 09:20 < Sheet is filled in. Amélie had two days off
       0d 09:44 S> Thanks! {amount} this week.
       0d 09:45 < 👍`,
      `0d 08:30 < Hours are in 🥐
       0d 08:52 S> Thank you. {amount} goes out today.`,
    ],
  },
} satisfies Record<string, Thread>

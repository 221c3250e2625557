import type { Talk } from './talks'

/**
 * The conversations of Harbor Lane Tax & Books. Each line of a `talk` has its age (minutes, hours, or days and the time
 * of day), its sender, its text, and possibly a file in brackets. The senders:
 *
 *   <  the customer     >  Nora    S>  Sam    M>  Nora from her own phone    R>  a campaign's reminder
 *   L> Nora, scheduled: the days are counted forward from today
 *
 * {month} becomes the month before the message's, {workday} the next working day after it.
 */
export const harborLane: Talk[] = [
  {
    name: 'Ines Halvard',
    phone: '2213',
    tags: ['Form 1040', 'Missing documents'],
    unread: 2,
    before: ['firstVisit', 'refund'],
    talk: `
      9d 10:12 > Hi Ines! I have started on your return. I still need your W-2s.
      9d 12:40 < Ok! My husband changed jobs in June so he has two
      9d 12:44 > Then I need both of his, and yours.
      1d 17:12 < Hi Nora! Do you need my daycare receipts too?
      1d 17:20 > Yes please, for the whole year. A photo is fine.
      1d 19:03 < [receipt-daycare.jpg]
      1d 19:05 < I hope you can read the stamp
      1d 19:21 > Perfectly. One thing less on the list 🙂
      7m < Just uploaded both W-2s. [form-w2.jpg]
      4m < Do you also need the letter from the bank about my mortgage interest?`,
  },
  {
    name: 'Marguerite Okonkwo-Fitzwarren',
    phone: '7781',
    tags: ['VIP', 'Monthly books', 'Payroll', 'Extension filed'],
    unread: 1,
    before: ['payrollEveryWeek', 'firstVisit'],
    talk: `
      3d 09:15 > Good morning Marguerite, your {month} books are closed. Revenue is up 8 % on last year.
      3d 09:52 < That is the best thing I have read all week.
      3d 09:53 < Can we go through it in person? I want to talk about hiring a second pastry chef.
      42m > Of course. {workday} at 3, at Harbor Lane?
      33m < Perfect, see you at 3.`,
  },
  {
    name: 'Tobias Renn',
    phone: '2290',
    tags: ['Form 1040'],
    before: ['refund'],
    talk: `
      12d 15:30 < Signed and sent back. Took me two minutes, nice.
      12d 15:41 > Thank you! I'll file it tonight.
      95m > Your return was accepted this morning. The refund should reach your account in about 10 days.`,
  },
  {
    name: '',
    phone: '4477',
    unread: 1,
    talk: `
      2h < Hi, are you taking new clients for this season?`,
  },
  {
    name: 'Owen Tarrick',
    phone: '6120',
    lists: ['systemDNT'],
    before: ['firstVisit'],
    talk: `
      1d 16:30 R> Hi Owen, this is a reminder of your appointment with Harbor Lane Tax & Books on {workday} at 11:00 AM.
      1d 16:47 < STOP`,
  },
  {
    name: 'Hana Sorrelby',
    phone: '3358',
    tags: ['Monthly books', 'Balance due'],
    lists: ['systemPause'],
    before: ['books', 'invoice'],
    talk: `
      1d 13:58 > Hi Hana, a quick reminder that the invoice for {month} is still open. Shall I send it again?
      1d 14:20 < I'm travelling until the 14th, let's pick this up after.`,
  },
  {
    name: 'Devan Mallory',
    phone: '8804',
    tags: ['Monthly books'],
    before: ['books', 'mileage'],
    talk: `
      1d 10:31 < Why is my bank balance lower than my profit? I must be missing something
      1d 10:40 > You aren't. Profit counts what you earned, the bank what has been paid. Two of your customers owe you $4,300 together, and you paid off part of the van.
      1d 10:41 > So the money exists, it is just not with you yet.
      1d 11:02 < Thanks! That's much clearer now.
      3d 08:00 L> Good morning Devan, we meet on {workday} at 10. Please bring the van's contract.`,
  },
  {
    name: 'Priya Castellanos',
    phone: '3316',
    office: 'Mill Street',
    tags: ['Form 1040', 'New client'],
    unread: 2,
    talk: `
      2d 11:20 < Hello, my sister Anjali said you did her taxes. Could you do mine?
      2d 11:34 S> Hi Priya, gladly! Are you employed, self-employed, or both?
      2d 11:36 < Both 😬 I teach at the school and give piano lessons
      2d 11:41 S> That's a common mix. Bring your W-2, last year's return and a list of what the lessons earned and cost.
      1d 09:47 < Do the piano tunings count?
      1d 09:48 < I have all the receipts!!`,
  },
  {
    name: 'Walter Brandvold',
    phone: '5102',
    office: 'Old Town',
    tags: ['VIP', 'Form 1040'],
    before: ['refund', 'estimates'],
    talk: `
      2d 16:02 < Nora, got a letter from the state. Looks official. Should I worry? [letter.jpg]
      2d 16:09 > No need to. They only want to confirm your address, it changed since the last return.
      2d 16:10 > I'll answer it for you today.
      2d 16:31 < You are worth every penny`,
  },
  {
    name: 'Lucía Ferrante-Oyelaran',
    phone: '9043',
    tags: ['Payroll', 'Monthly books'],
    before: ['books', 'payrollQuestion'],
    talk: `
      2d 13:15 < We hired Dominic! He starts Monday. What do you need from him?
      2d 13:22 > Congratulations to both of you! His W-4, his bank details and a copy of his ID. He can text them to this number.
      2d 13:23 < [voice-note.mp3]
      2d 13:24 < 🎉🎉 Will do`,
  },
  {
    name: 'Payroll customers',
    phone: '4100',
    members: ['7781', '9043'],
    talk: `
      3d 08:30 > The bank is closed on payday, so please send this week's hours a day early. Thank you!`,
  },
  {
    name: 'Sol & Ember Pottery',
    called: 'Ember',
    phone: '6655',
    office: 'Mill Street',
    tags: ['Monthly books', 'Missing documents'],
    unread: 1,
    before: ['books'],
    talk: `
      3d 10:05 S> Hi Ember, three card payments in {month} have no receipt: $89.00 on the 4th, $312.50 on the 11th and $41.20 on the 19th.
      3d 10:48 < the 312 is clay!! 300 kg of it, my back remembers
      3d 10:52 S> Ha, booked as materials. And the other two?
      2d 08:26 < Found one behind the kiln. Slightly toasted [receipt-clay.jpg]`,
  },
  {
    name: 'Aurelio Banks',
    phone: '1187',
    tags: ['Extension filed'],
    before: ['estimates'],
    talk: `
      3d 14:12 > Your extension was accepted. You have six more months for the paperwork, but not for the payment.
      3d 14:30 < So I pay now and panic later?
      3d 14:31 > You pay now and never panic. I've estimated $2,150.
      3d 15:04 < Paid. Thank you Nora.`,
  },
  {
    name: 'Joon-ho Seabright',
    phone: '4419',
    office: 'Old Town',
    tags: ['New client'],
    unread: 1,
    talk: `
      3d 11:40 < Hey, do you also help with opening a company? I'd like to sell hot sauce
      3d 11:58 > We do. Most people start as an LLC. Come by and we'll look at what fits. What is it called?
      3d 12:01 < "Regret Nothing" 🌶️🌶️🌶️
      3d 12:03 > I like it already. {workday} at 4?
      3d 12:20 < {workday} at 4 it is. I'll bring samples`,
  },
  {
    name: 'Theodora Vance',
    phone: '2756',
    tags: ['Form 1040'],
    before: ['firstVisit'],
    talk: `
      4d 09:10 R> Hi Theodora, this is a reminder of your appointment with Harbor Lane Tax & Books on {workday} at 11:00 AM.
      4d 09:33 < I'll be there. Is there parking?
      4d 09:40 > Behind the building, enter from Mill Street. Ring if the gate is closed.`,
  },
  {
    name: 'Casimir Doyle',
    phone: '8212',
    tags: ['Balance due'],
    before: ['invoice'],
    talk: `
      4d 15:20 > Hi Casimir, I've split the balance into three payments of $140, as we discussed. The first is due on Friday.
      4d 15:47 < That helps a lot. Thank you for being patient with me.
      4d 15:50 > Any time. We've all had such a year.`,
  },
  {
    name: 'Beatrix Lindqvist',
    phone: '7030',
    office: 'Mill Street',
    tags: ['Monthly books', 'VIP'],
    before: ['books', 'estimates'],
    talk: `
      4d 11:02 S> Your quarterly report is ready, Beatrix. 2 pages, no surprises. [report.pdf]
      4d 11:26 < No surprises is my favourite kind of report`,
  },
  {
    name: 'Rafferty Quill',
    phone: '5567',
    tags: ['Form 1040', 'Missing documents'],
    unread: 1,
    before: ['mileage'],
    talk: `
      5d 17:31 > Hi Rafferty, I'm only missing the 1099 from your photography work. Could you look for it?
      5d 20:11 < Which one? I think I had four
      5d 20:15 > All four, then 🙂 Any photo will do, you of all people know how.
      5d 22:40 < Touché. Tomorrow morning.`,
  },
  {
    name: 'Mirela Achterberg',
    phone: '3904',
    tags: ['Payroll'],
    before: ['payrollQuestion'],
    talk: `
      5d 12:10 < Ana worked Sunday. Does she get double?
      5d 12:16 > Not by law here, but your contract with her says time and a half. I'll enter it that way.
      5d 12:18 < Good thing one of us reads contracts`,
  },
  {
    name: 'Gideon Park',
    phone: '6481',
    office: 'Old Town',
    tags: ['Form 1040'],
    before: ['refund'],
    talk: `
      5d 09:42 < Refund just arrived!!! New bike, here I come 🚲
      5d 09:50 > Enjoy it! Next year we adjust your withholding, then you get that bike a little every month.`,
  },
  {
    name: 'Old Mill Brewing Co.',
    called: 'Hugh',
    phone: '1290',
    office: 'Mill Street',
    tags: ['VIP', 'Monthly books', 'Payroll'],
    before: ['books', 'payrollQuestion'],
    talk: `
      6d 16:44 < Inventory count is done. 212 kegs, 38 of them empty. Spreadsheet is in your inbox
      6d 16:59 S> Thanks Hugh. Were the 38 sold or returned?
      6d 17:06 < Let's say they were thoroughly tested
      6d 17:08 S> "Samples" it is.`,
  },
  {
    name: 'Nell Abernathy',
    phone: '8876',
    tags: ['Form 1040'],
    before: ['firstVisit', 'estimates'],
    talk: `
      6d 10:30 < Good morning dear, do I have to declare what my grandson pays me for the room?
      6d 10:42 > Good morning Nell! If he only shares the costs, no. What does he pay?
      6d 10:55 < He does the dishes.
      6d 10:56 > That stays between you two 🙂`,
  },
  {
    name: 'Ezra Whitcombe',
    phone: '4023',
    tags: ['Extension filed', 'Balance due'],
    lists: ['systemWrongNumber'],
    talk: `
      6d 14:05 > Hi Ezra, your documents are ready to sign at the front desk.
      6d 14:22 < Sorry, I'm not Ezra. I've had this number since spring.
      6d 14:25 > My apologies for the disturbance, and thank you for telling me!`,
  },
  {
    name: 'Zubaida Rahmani',
    phone: '9912',
    office: 'Mill Street',
    tags: ['New client', 'Monthly books'],
    unread: 1,
    talk: `
      8d 10:14 < Hello! I run a tailor shop with my mother. We keep everything in a notebook, is that a problem?
      8d 10:25 S> Not at all, some of the tidiest books I know are notebooks. Could you send a photo of one page?
      8d 10:31 < [notebook.jpg]
      8d 10:33 S> That is a beautiful notebook. We can take it from here, and you keep writing as before.
      7d 09:05 < My mother says thank you and wants to hem your trousers`,
  },
  {
    name: 'Cormac Delacroix-Ngugi',
    phone: '5238',
    tags: ['VIP'],
    before: ['estimates'],
    talk: `
      7d 18:02 M> Cormac, I'm at the airport, but yes: sign the lease before the 30th, then it counts for this year.
      7d 18:09 < You're a lifesaver. Safe flight!`,
  },
  {
    name: 'Saoirse Blackwood',
    phone: '7345',
    tags: ['Form 1040'],
    before: ['refund'],
    talk: `
      7d 13:11 < Do students pay taxes on scholarships?
      7d 13:20 > Not on the part for tuition and books. The part for rent and food counts as income.
      7d 13:22 < 😭
      7d 13:24 > Yours is small enough that you'll owe nothing. Breathe.`,
  },
  {
    name: 'Harlan Mbeki',
    phone: '1648',
    office: 'Old Town',
    tags: ['Monthly books'],
    before: ['books', 'mileage'],
    talk: `
      8d 15:33 < Sold the old truck for 6k cash. Where does that go?
      8d 15:41 > Congratulations! Write me the date and the buyer's name, I'll take it off your books. There may be a small gain.
      8d 15:50 < Buyer is my brother in law. There will be no gain for anybody`,
  },
  {
    name: 'Imogen Hathersage',
    phone: '3071',
    tags: ['Form 1040', 'Missing documents'],
    before: ['firstVisit'],
    talk: `
      9d 11:15 > Hi Imogen, could you confirm your new address for the return?
      9d 11:48 < 18 Wharf Street, apartment 4. The bell says "Castle", long story.
      9d 11:50 > Got it, thank you.`,
  },
  {
    name: 'Thandeka Rosewood',
    phone: '6209',
    office: 'Mill Street',
    tags: ['Payroll', 'Monthly books'],
    before: ['payrollQuestion', 'books'],
    talk: `
      9d 16:20 S> Payday falls on a holiday this month. I'd run payroll one day earlier, is that all right?
      9d 16:27 < Yes! They will love you for it`,
  },
  {
    name: 'Leopold "Leo" Strand',
    called: 'Leo',
    phone: '8530',
    tags: ['Balance due'],
    lists: ['systemDNT', 'systemDNR'],
    before: ['invoice'],
    talk: `
      10d 14:40 > Hi Leo, the second reminder for invoice 1107 went out today.
      10d 14:58 < Stop texting me or you'll hear from my lawyer
      10d 15:00 < And my other lawyer`,
  },
  {
    name: 'Fenna de Wit',
    phone: '2447',
    tags: ['Form 1040'],
    before: ['refund', 'mileage'],
    talk: `
      10d 09:30 < I worked from home for 5 months. Can I deduct my desk?
      10d 09:41 > As an employee sadly not. Did you ever invoice anybody yourself?
      10d 09:44 < One logo, for $200
      10d 09:47 > Then you're a small business, and a part of the desk may come along.`,
  },
  {
    name: 'Desmond Achebe-Lowell',
    phone: '9385',
    tags: ['VIP', 'Extension filed'],
    before: ['estimates'],
    talk: `
      11d 17:05 < The K-1 from the partnership is finally here. Four months late, as every year.
      11d 17:12 > And as every year we were ready for that. Upload it and I'll finish your return this week.
      11d 17:30 < Done. Dinner's on me one day`,
  },
  {
    name: 'Yolanda Prewitt',
    phone: '4750',
    office: 'Old Town',
    tags: ['Form 1040'],
    talk: `
      11d 10:02 R> Hi Yolanda, this is a reminder of your appointment with Harbor Lane Tax & Books on {workday} at 2:30 PM.
      11d 10:20 < Could we make it 3:00? School run
      11d 10:24 > 3:00 is fine. See you then!`,
  },
  {
    name: 'Anselm Okafor',
    phone: '7716',
    tags: ['Monthly books'],
    before: ['books'],
    talk: `
      12d 11:36 < Somebody paid me twice for the same job. Keep it??
      12d 11:40 > Nice try 🙂 Send it back and write "refund, invoice 88", then it cancels out by itself.
      12d 11:52 < Fine. Honest Anselm strikes again`,
  },
  {
    name: 'The Little Bookshop on Fennel Street',
    called: 'Odette',
    phone: '1501',
    office: 'Mill Street',
    tags: ['Monthly books', 'Payroll', 'VIP'],
    before: ['books', 'payrollQuestion'],
    talk: `
      12d 14:12 S> Hi Odette, sales tax for the quarter is filed: $1,204.16. It leaves your account on the 20th.
      12d 14:45 < Merci! We've put a book aside for you, it has an accountant in it. He solves the murder.
      12d 14:47 S> Finally, some realism.`,
  },
  {
    name: 'Matteo Ironside',
    phone: '6038',
    tags: ['Form 1040', 'Balance due'],
    before: ['invoice'],
    talk: `
      13d 16:21 < I owe HOW much?
      13d 16:25 > $1,870. You cashed in your old pension in May, nothing was withheld from it.
      13d 16:26 > You can pay in six parts. Shall I set that up?
      13d 16:39 < Please. And remind me never to touch a pension again`,
  },
  {
    name: 'Clementine Abara',
    phone: '8199',
    tags: ['New client'],
    talk: `
      13d 12:50 < Hi! What does a simple return cost with you?
      13d 12:58 > Hi! $180 for a return with one job and no surprises. The first 20 minutes are free in any case.
      13d 13:04 < That's fair. I'll come on Saturday
      13d 13:05 > We're open from 9 to 1. Just walk in.`,
  },
  {
    name: 'Viggo Saltmarsh',
    phone: '3822',
    office: 'Old Town',
    tags: ['Monthly books'],
    before: ['books', 'mileage'],
    talk: `
      14d 08:15 < Boat broke down. Is a new engine repair or investment
      14d 08:31 > A new engine is an investment, we spread it over some years. New plugs would be a repair.
      14d 08:33 < Its the whole engine. Its at the bottom of the harbour
      14d 08:34 > Oh no. Then we have a loss too. Call me when you're dry.`,
  },
  {
    name: 'Rosalind Achterhof',
    phone: '5960',
    tags: ['Form 1040'],
    before: ['refund'],
    talk: `
      14d 13:42 > Your copy of the return is in the portal, Rosalind. Keep it for at least three years.
      14d 14:10 < Printed, filed, labelled, and the label is laminated.
      14d 14:12 > If only everybody were you.`,
  },
  {
    name: 'Kwame Undercliff',
    phone: '2184',
    tags: ['Payroll'],
    before: ['payrollQuestion'],
    talk: `
      15d 17:20 < Tips: cash too?
      15d 17:26 > Cash too. Let everybody write them down daily, I've attached a sheet for the kitchen wall. [tip-sheet.pdf]
      15d 17:40 < It hangs. There is already sauce on it`,
  },
  {
    name: 'Bronwyn Teller',
    phone: '9067',
    office: 'Mill Street',
    tags: ['Form 1040', 'Missing documents'],
    before: ['firstVisit'],
    talk: `
      15d 10:11 S> Hi Bronwyn, the only thing missing is the form from your health insurance, 1095-A.
      15d 10:38 < I thought that was junk mail 🙈
      15d 10:40 S> You can download it again from your insurance account.`,
  },
  {
    name: 'Ignatius Fairweather III',
    called: 'Mr. Fairweather',
    phone: '1333',
    tags: ['VIP'],
    before: ['estimates'],
    talk: `
      16d 15:01 < I shall be in town on Tuesday and should like to review the trust.
      16d 15:10 > Tuesday at 11 would suit us well, Mr. Fairweather. I'll have the papers ready.
      16d 15:12 < Splendid. I shall bring the dog.`,
  },
  {
    name: 'Paloma Reyes-Whitlock',
    phone: '7402',
    tags: ['Monthly books', 'Balance due'],
    before: ['books', 'invoice'],
    talk: `
      17d 11:25 < Paid! Sorry it took so long, we had water in the studio
      17d 11:32 > No harm done. Is everything all right again?
      17d 11:33 < Yes, only the ugly paintings got wet
      17d 11:35 > Keep photos of the damage for the insurance, and send me a copy.`,
  },
  {
    name: 'Tycho Marsh',
    phone: '4886',
    office: 'Old Town',
    tags: ['Form 1040'],
    before: ['refund'],
    talk: `
      17d 19:48 < crypto question. i lost everything. good news?
      17d 20:05 > For your taxes, a little: you can set off up to $3,000 a year, and carry the rest forward.
      17d 20:06 < so my mistakes last for years
      17d 20:07 > Tidily documented, yes.`,
  },
  {
    name: 'Wilhelmina Oduya',
    phone: '6617',
    tags: ['Form 1040', 'VIP'],
    before: ['refund', 'firstVisit'],
    talk: `
      18d 09:16 R> Happy birthday Wilhelmina! All of us at Harbor Lane Tax & Books wish you a wonderful day.
      18d 09:58 < How kind! 81 and still filing on time 💪`,
  },
  {
    name: 'Caspian Holt',
    phone: '3549',
    tags: ['New client', 'Missing documents'],
    talk: `
      19d 16:35 < My last accountant vanished. Literally. Can you get my old returns?
      19d 16:43 > Yes. Sign one form and I can order copies of the last three years.
      19d 16:59 < Signed. If you find him, say hi`,
  },
  {
    name: 'Ottoline Brisk',
    phone: '8051',
    office: 'Mill Street',
    tags: ['Payroll', 'Monthly books'],
    before: ['payrollQuestion', 'books'],
    talk: `
      20d 12:04 S> Ottoline, the year-end bonus: gross or net amounts?
      20d 12:11 < I promised them $500 in the hand
      20d 12:13 S> Then it costs you about $690 each. Still good?
      20d 12:30 < They earned it. Go.`,
  },
  {
    name: 'Enzo Carrow',
    phone: '5725',
    tags: ['Extension filed'],
    before: ['estimates'],
    talk: `
      20d 15:52 < Can you send the extension confirmation again? The bank wants it
      20d 15:57 > Here it is. [extension.pdf]
      20d 15:59 < Legend`,
  },
  {
    name: 'Philippa Nakamura-Stone',
    phone: '2968',
    tags: ['Form 1040'],
    before: ['firstVisit', 'refund'],
    talk: `
      21d 10:45 < We had twins!! Two more on the form please 👶👶
      21d 10:52 > Oh how wonderful, congratulations! I'll need their names and, when they arrive, their social security numbers.
      21d 11:30 < Names: still being negotiated`,
  },
  {
    name: 'Barnaby Lockhart',
    phone: '9470',
    office: 'Old Town',
    tags: ['Monthly books'],
    before: ['mileage', 'books'],
    talk: `
      22d 14:18 > Barnaby, the app that tracks your miles has recorded a trip to Lisbon.
      22d 14:40 < That was a plane. I'll turn it off next time`,
  },
  {
    name: 'Seraphine Dubois',
    phone: '1826',
    tags: ['Balance due'],
    before: ['invoice'],
    talk: `
      23d 11:07 < I paid by check last Thursday, did it arrive?
      23d 11:30 > It did, this morning. Your balance is zero. Thank you!`,
  },
  {
    name: 'Alasdair Finch',
    phone: '7193',
    tags: ['Form 1040'],
    before: ['refund'],
    talk: `
      24d 17:33 < My ex claims the kids. So do I. Who wins?
      24d 17:45 > Whoever they lived with for more nights. Do you know?
      24d 17:50 < 183 with me. I have a calendar with stars on it
      24d 17:52 > Then keep that calendar safe. You win by one star.`,
  },
  {
    name: 'Xiomara Velez',
    phone: '4304',
    office: 'Mill Street',
    tags: ['New client', 'Payroll'],
    talk: `
      25d 09:22 < Buenos días! My cleaning company has 4 people now. Time for real payroll?
      25d 09:31 S> Buenos días Xiomara! Yes, from the first employee on. It takes one afternoon to set up.
      25d 09:36 < Then Friday afternoon. I'll bring pastelitos
      25d 09:37 S> Two afternoons, then.`,
  },
  {
    name: 'Lachlan Everhart',
    phone: '6842',
    tags: ['Form 1040', 'Extension filed'],
    before: ['estimates'],
    talk: `
      26d 13:14 > Lachlan, everything is filed. You'll get $312 back from the state.
      26d 13:55 < I'll frame it`,
  },
  {
    name: 'Harbor Lane Neighbors Association',
    called: 'Winston',
    phone: '1010',
    tags: ['Monthly books', 'VIP'],
    before: ['books'],
    talk: `
      26d 18:20 < Treasurer here. The street party made a profit. We're confused, this has never happened
      26d 18:31 > As a non-profit you may keep it, as long as you spend it on your purpose.
      26d 18:33 < Our purpose is street parties
      26d 18:34 > Then I see no problem at all.`,
  },
  {
    name: 'Dashiell Monroe',
    phone: '8367',
    tags: ['Form 1040'],
    before: ['firstVisit'],
    talk: `
      27d 12:28 < What happens if I simply don't file
      27d 12:36 > At first nothing. Then a letter, a second letter, and 5 % more every month.
      27d 12:37 < What time do you open tomorrow`,
  },
  {
    name: 'Giuliana Thorncastle',
    phone: '5089',
    office: 'Old Town',
    tags: ['Monthly books', 'Payroll'],
    before: ['books', 'payrollQuestion'],
    talk: `
      27d 16:10 > Giuliana, the bank wants the last two annual statements for your loan. I've sent them over, here's your copy. [report.pdf]
      27d 16:44 < Grazie Nora! If we get it, the new oven will be named after you`,
  },
  {
    name: 'Emeka "Mek" Larsson',
    called: 'Mek',
    phone: '2631',
    tags: ['Missing documents'],
    before: ['mileage'],
    talk: `
      28d 10:03 > Hi Mek, could you send the closing papers of the house? All pages, please.
      28d 10:25 < 114 pages???
      28d 10:27 > Pages 3 and 4 will do 🙂`,
  },
  {
    name: '',
    phone: '9258',
    office: 'Mill Street',
    talk: `
      28d 14:49 < Is this the pizza place
      28d 14:55 S> No, this is Harbor Lane Tax & Books. The pizza place is next door, ask for the one with figs.`,
  },
  {
    name: 'Sigrid Vantongeren-Achterberg-Montgomery',
    phone: '7864',
    tags: ['Form 1040', 'VIP', 'Monthly books', 'Missing documents'],
    before: ['books', 'refund'],
    talk: `
      29d 09:35 < My name doesn't fit on the form again.
      29d 09:41 > Use the first 35 letters, that's what they have on file. It has worked for six years.`,
  },
  {
    name: 'Ruben Ashgrove',
    phone: '3190',
    office: 'Old Town',
    tags: ['Form 1040'],
    talk: `
      29d 15:20 < All good, signed. See you next year!
      29d 15:24 > See you next year, Ruben. Stay well.`,
  },

  // The conversations below are older than the list shows by default. To see them, widen the filter's date range.
  {
    name: 'Calliope Winterbourne',
    phone: '6396',
    tags: ['Form 1040'],
    before: ['refund'],
    talk: `
      64d 11:18 < Moving to Oregon! Do you still do my taxes there?
      64d 11:25 > Happily, distance is no problem. Tell me the day you move, we'll file for both states.`,
  },
  {
    name: 'Jasper Tindall',
    phone: '1977',
    office: 'Mill Street',
    tags: ['Balance due'],
    before: ['invoice'],
    talk: `
      92d 16:02 S> Hi Jasper, thank you for the payment. Your account is settled.
      92d 16:30 < 🙏`,
  },
  {
    name: 'Noor Haddad-Sinclair',
    phone: '8745',
    office: 'Old Town',
    tags: ['Extension filed'],
    talk: `
      131d 10:09 < Thank you for staying late on Friday. It meant a lot.
      131d 10:15 > It was a pleasure, Noor. Next time we start a week earlier 🙂`,
  },
]

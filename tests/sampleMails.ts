import type { SendMailOptions } from 'nodemailer'

interface Kept {
  folder?: string
  date: Date
  flags?: string[]
}
type Sample = Kept & (SendMailOptions | { raw: string })

const HOUR = 3_600_000
const seen = ['\\Seen']
/** A stage, as PNG. */
const picture = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAPAAAAB4CAMAAAD7aI8VAAAABlBMVEX/dFwQOlyXeITAAAAACXBIWXMAAAsTAAALEwEAmpwYAAAAj0lEQVR42u3aRwEAAAjEsMO/aWwwUgf5N/WsAAMDAwMDAwMDAwMDAwMDAwMDAwMDAwMDAwMDAwMDAwMDAwMDAwMDAwMDAwMDPwNneMDAwMDAwMDAwMDAwMDAwMDAwMDAwMDAwMDAwMDAwMDAwMDAwNvBTjxgYGBgYGBgYGBgYGBgYGBgYGBgYGBgYGBg4OM1XG1XgaAKyb0AAAAASUVORK5CYII=',
  'base64',
)
const pdf = Buffer.from(
  '%PDF-1.4\n1 0 obj<</Type/Catalog/Pages 2 0 R>>endobj 2 0 obj<</Type/Pages/Kids[3 0 R]/Count 1>>endobj 3 0 obj<</Type/Page/Parent 2 0 R/MediaBox[0 0 200 200]>>endobj\ntrailer<</Root 1 0 R>>\n%%EOF',
)

const people = [
  ['Ben Okafor', 'ben@mail.test'],
  ['Cem Yılmaz', 'cem@mail.test'],
  ['نرگس کریمی', 'narges@mail.test'],
  ['Linden Studio', 'hello@linden.test'],
  ['Mara Voss', 'mara.voss@harbour.test'],
] as const
const topics = [
  ['Umbrellas for the open deck', 'The supplier can deliver forty by Friday. Shall I order them?'],
  ['Minutes of Tuesday', 'Attached to my notes are three questions, all for the design team.'],
  ['Lease of the workshop', 'The landlord agrees to two years if we sign this month.'],
  ['New prices from May', 'From the first of May, shipping costs four percent more.'],
  ['Photos of the opening', 'Here are the best ones. Please do not share them before Thursday.'],
  ['Question about your offer', 'Does the price hold for a second delivery in autumn as well?'],
] as const

/** Old mail of all sorts, the newest of this morning: what people get, and what makes a mail program stumble. */
export function sampleMails(address: string, now = Date.now()): Sample[] {
  const ago = (hours: number) => new Date(now - hours * HOUR)
  const to = `Ana <${address}>`
  const [ben, cem, narges, studio, mara] = people.map(([name, address]) => ({ name, address })) as [
    ...{ name: string; address: string }[],
  ] as [Person, Person, Person, Person, Person]

  const everyday = Array.from({ length: 40 }, (_, at): Sample => {
    const [subject, text] = topics[at % topics.length]!
    const [name, address] = people[(at * 3) % people.length]!
    return {
      from: { name, address },
      to,
      subject: at < topics.length ? subject : `${subject} (${at})`,
      text: `Hello Ana,\n\n${text}\n\nBest wishes\n${name}`,
      messageId: `<day-${at}@mail.test>`,
      date: ago(30 + at * 19),
      flags: at % 4 ? seen : [],
      folder: at % 9 === 5 ? 'Archive' : undefined,
    }
  })

  return [
    ...everyday,
    {
      from: ben,
      to,
      cc: [cem, 'team@mail.test'],
      subject: 'Plan for the harbour festival',
      html: '<p>Hi Ana,</p><p>here is the <b>plan</b> with the sketch:</p><p><img src="cid:sketch@mail.test" alt="The stage"></p><ol><li>Stage</li><li>Lights</li></ol>',
      attachments: [
        { filename: 'sketch.png', content: picture, cid: 'sketch@mail.test' },
        { filename: 'Plan of the festival.pdf', content: pdf, contentType: 'application/pdf' },
      ],
      messageId: '<festival-1@mail.test>',
      date: ago(26),
      flags: seen,
    },
    {
      from: to,
      to: [ben],
      subject: 'Re: Plan for the harbour festival',
      text: 'Looks good. Who does the lights?\n\n> here is the plan with the sketch:',
      inReplyTo: '<festival-1@mail.test>',
      references: ['<festival-1@mail.test>'],
      messageId: '<festival-2@mail.test>',
      date: ago(25),
      flags: seen,
      folder: 'Sent',
    },
    {
      from: ben,
      to,
      subject: 'Re: Plan for the harbour festival',
      text: 'Cem does. He needs the list by tomorrow.\n\n> Looks good. Who does the lights?\n>> here is the plan with the sketch:',
      inReplyTo: '<festival-2@mail.test>',
      references: ['<festival-1@mail.test>', '<festival-2@mail.test>'],
      messageId: '<festival-3@mail.test>',
      date: ago(3),
    },
    {
      from: narges,
      to,
      subject: 'دربارهٔ قرارداد بهار',
      text: 'سلام آنا،\n\nمتن نهایی قرارداد را خواندم. بند ۴ هنوز باید روشن‌تر شود.\n\nOn Monday Ana wrote:\n> Please look at paragraph 4 once more.\n\nبا احترام\nنرگس',
      messageId: '<contract-fa@mail.test>',
      date: ago(5),
    },
    {
      from: cem,
      to,
      subject: 'Işıklar için liste',
      text: 'Merhaba Ana,\n\nışıkların listesini yarın sabaha kadar gönderebilir misin?\n\nTeşekkürler\nCem',
      messageId: '<lights-tr@mail.test>',
      date: ago(2),
    },
    {
      from: { name: 'Harbour News', address: 'news@harbour.test' },
      to,
      subject: 'What happens at the harbour in June',
      html: `<table width="600" style="background:#103a5c;color:#fff"><tr><td style="padding:24px"><h1>June at the harbour</h1><p>Concerts, boats and a night market.</p><img src="https://news.harbour.test/june.png" width="552" height="200" alt="Boats at night"><p><a href="https://news.harbour.test/june?utm_source=mail" style="color:#ffd166">Read more</a></p></td></tr></table><img src="https://news.harbour.test/open.gif?id=ana" width="1" height="1">`,
      text: 'June at the harbour: concerts, boats and a night market.',
      headers: { 'List-Unsubscribe': '<https://news.harbour.test/leave>', Precedence: 'bulk' },
      messageId: '<june@harbour.test>',
      date: ago(8),
    },
    {
      from: { name: 'Prize Centre', address: 'win@prizes.test' },
      to,
      subject: 'You have won! Claim now',
      html: '<script>document.title = "taken"</script><form action="https://prizes.test/take"><input name="password" type="password"><button>Claim</button></form><p onclick="alert(1)">You have <a href="javascript:alert(1)">won</a>.</p><iframe src="https://prizes.test"></iframe>',
      messageId: '<prize@prizes.test>',
      date: ago(12),
    },
    {
      from: mara,
      to,
      subject: '',
      text: 'Call me back please. Mara',
      messageId: '<empty@harbour.test>',
      date: ago(20),
    },
    {
      from: studio,
      to,
      subject: `Offer ${'with a subject that does not want to end '.repeat(6)}`,
      text: 'The offer is attached.',
      attachments: [
        { filename: 'پیشنهاد قیمت.csv', content: 'Item,Price\nStage,1200\n' },
        { filename: 'Offer "final" <2>.html', content: '<script>alert(1)</script>', contentType: 'text/html' },
      ],
      messageId: '<offer@linden.test>',
      date: ago(22),
      flags: ['\\Flagged'],
    },
    {
      from: studio,
      to,
      subject: 'Invitation: site visit',
      text: 'Site visit on Thursday at ten.',
      icalEvent: {
        method: 'REQUEST',
        content:
          'BEGIN:VCALENDAR\r\nVERSION:2.0\r\nPRODID:-//Linden//EN\r\nMETHOD:REQUEST\r\nBEGIN:VEVENT\r\nUID:visit@linden.test\r\nDTSTAMP:20260101T000000Z\r\nDTSTART:20270107T100000Z\r\nDTEND:20270107T110000Z\r\nSUMMARY:Site visit\r\nEND:VEVENT\r\nEND:VCALENDAR\r\n',
      },
      messageId: '<visit@linden.test>',
      date: ago(28),
    },
    {
      date: ago(18),
      raw: `From: Mail Delivery System <mailer-daemon@mail.test>\r\nTo: ${address}\r\nSubject: Undelivered mail\r\nMessage-ID: <bounce@mail.test>\r\nDate: ${ago(18).toUTCString()}\r\nMIME-Version: 1.0\r\nContent-Type: multipart/report; report-type=delivery-status; boundary=b\r\n\r\n--b\r\nContent-Type: text/plain\r\n\r\nYour mail to nobody@mail.test could not be delivered.\r\n--b\r\nContent-Type: message/delivery-status\r\n\r\nReporting-MTA: dns; mail.test\r\n\r\nFinal-Recipient: rfc822; nobody@mail.test\r\nAction: failed\r\nStatus: 5.1.1\r\n--b--\r\n`,
    },
    {
      // Written long ago, in the letters of its country, and cut off in the middle.
      date: ago(24 * 400),
      flags: seen,
      raw: `From: =?iso-8859-9?Q?=DEule?= <sule@mail.test>\r\nTo: ${address}\r\nSubject: =?utf-8?B?RXNraSBtZWt0dXA=?=\r\nDate: not a date\r\nContent-Type: multipart/mixed; boundary="x"\r\n\r\n--x\r\nContent-Type: text/plain; charset=iso-8859-9\r\nContent-Transfer-Encoding: quoted-printable\r\n\r\nG=FCnayd=FDn, bu eski bir mektup.\r\n--x\r\nContent-Type: image/png; name="cut.png"\r\nContent-Transfer-Encoding: base64\r\n\r\niVBORw0KGgo`,
    },
    {
      from: { name: 'Cheap watches', address: 'watches@spam.test' },
      to,
      subject: 'Watches, 90 % off',
      text: 'Buy now.',
      messageId: '<watches@spam.test>',
      date: ago(40),
      folder: 'Junk',
    },
    {
      from: ben,
      to,
      subject: 'Please ignore my last mail',
      text: 'It was meant for Cem.',
      messageId: '<ignore@mail.test>',
      date: ago(50),
      flags: seen,
      folder: 'Trash',
    },
  ]
}
interface Person {
  name: string
  address: string
}

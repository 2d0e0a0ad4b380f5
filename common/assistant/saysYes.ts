import { wordsOf } from '#common/core/words.ts'

const yes = [
  'yes, yeah, yep, confirm, confirmed, go ahead, do it, run it, send it',
  'بله، آره، تأیید، تایید، تأیید می‌کنم، تایید میکنم، انجام بده، بفرست، موافقم',
  'evet, onayla, onaylıyorum, yap, gönder',
]
/** Agree too, but beside thanks they only mean that somebody has heard. */
const well = ['ok, okay, sure, fine', 'باشه، خوبه، اوکی', 'tamam, olur']
const thanks = ['thanks, thank you, thx', 'ممنون، مرسی، متشکرم', 'teşekkürler, sağ ol']
const no = [
  'no, nope, cancel, cancel it, cancel that, forget it, never mind, leave it, don’t, do not, stop',
  'نه، نخیر، لغو، لغو کن، ولش کن، بی‌خیال، نمی‌خواهم، نمیخوام',
  'hayır, iptal, iptal et, vazgeç, boş ver, istemiyorum',
]
/** May stand beside one of these, and changes nothing. */
const polite = ['please, pls, plz, now, it', 'لطفا', 'lütfen']

const kinds = Object.entries({ yes, well, thanks, no, polite })
  .flatMap(([kind, texts]) =>
    texts.flatMap(text => text.split(/[,،]/)).map(text => ({ kind, phrase: wordsOf(text).join(' ') })),
  )
  .sort((one, other) => other.phrase.length - one.phrase.length)

/** What somebody says with these words, or nothing if there is anything else: "yes, but on Friday" is another wish. */
function listen(text: string) {
  const heard = new Set<string>()
  let left = wordsOf(text).join(' ')
  while (left) {
    const said = kinds.find(({ phrase }) => left === phrase || left.startsWith(`${phrase} `))
    if (!said) return new Set<string>()
    heard.add(said.kind)
    left = left.slice(said.phrase.length).trimStart()
  }
  return heard
}

/** Whether somebody agrees, and says nothing else. */
export function saysYes(text: string) {
  const heard = listen(text)
  return (heard.has('yes') || heard.has('well')) && !heard.has('no')
}

/** Whether somebody declines, and says nothing else. */
export const saysNo = (text: string) => listen(text).has('no')

/** "OK, thanks" lets nothing happen that others hear of. */
export function onlyThanks(text: string) {
  const heard = listen(text)
  return heard.has('thanks') && !heard.has('yes')
}

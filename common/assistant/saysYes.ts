import { wordsOf } from '#common/core/words.ts'

const yes = [
  'yes, yeah, yep, ok, okay, sure, confirm, confirmed, go ahead, do it, run it',
  'بله، آره، باشه، تأیید، تایید، تأیید می‌کنم، تایید میکنم، انجام بده، موافقم',
  'evet, tamam, onayla, onaylıyorum, olur, yap',
]
/** May stand beside one of these, and changes nothing. */
const polite = ['please, thanks, thank you, now, it', 'لطفا، ممنون، مرسی', 'lütfen, teşekkürler']

const phrasesOf = (texts: string[]) =>
  texts
    .flatMap(text => text.split(/[,،]/))
    .map(text => wordsOf(text).join(' '))
    .sort((one, other) => other.length - one.length)
const agreeing = phrasesOf(yes)
const empty = phrasesOf(polite)

/** Whether somebody plainly agrees, and says nothing else: "yes, but on Friday" is another wish. */
export function saysYes(text: string) {
  let left = wordsOf(text).join(' ')
  let agrees = false
  while (left) {
    const said = [...agreeing, ...empty].find(phrase => left === phrase || left.startsWith(`${phrase} `))
    if (!said) return false
    agrees ||= agreeing.includes(said)
    left = left.slice(said.length).trimStart()
  }
  return agrees
}

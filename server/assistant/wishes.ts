import { lineUp, wordsOf } from '#common/core/words.ts'
import { asksFor, ownWords } from '#server/assistant/ownWords.ts'

// "What does it say?", "Did Maya answer?" and "Read me the last message" have the same words as a wish to write to somebody. What
// stands first tells in English, and mostly the verb at the end in Persian and Turkish.

const polite = / (?:please|kindly|lutfen|لطفا)(?= )/g
/** It can begin a question as well as a wish. */
const opening =
  /^(?: (?:hi|hey|ok|okay|orlek|and|so|then|now|just|also|i|we|want|need|d|like|to|let s|(?:can|could|will|would|shall) (?:you|we|i)|(?:have )?an?)(?= ))+/

const englishQuestion =
  /^ (?:what|who|whom|whose|which|where|why|how|is|are|was|were|does|did|has|any|(?:do|have) (?:i|you|we|they|any)|when (?:is|are|was|were|do|does|did|will|has|have)) /
const questions = [
  englishQuestion,
  / (?:چه|چی|چیه|چیست|کی|کیه|کیست|کجا|چرا|چطور|چگونه|کدام|کدوم|چند|ایا) /,
  /^ kim | (?:ne|neler|hangi\w*|nerede|nasil|neden|niye|kac|kime|kimden|mi|mu) /,
]
const readings = [
  /^ (?:read|play|repeat|quote|show|see|hear|know|wonder|list|look|search|check|summari[sz]e|explain|translate|open(?!.* meeting)|find(?! an? (?:time|slot))|(?:tell|give|send|write|get) (?:me|us)|remind me what|let (?:me|us) (?:know|see|read|hear)) /,
  / (?:بخوان|بخون|ببین)(?:ی|ید|ین)? | (?:نشانم?|نشونم?|توضیح|خلاصه|پیدا|ترجمه|لیست|چک|(?<! جلسه.*)باز) (?:بد|کن)| (?:به من|بهم|برام|برایم) (?:.* )?(?:بگ|بنویس|بفرست)/,
  / (?:oku|goster|ozetle|listele|cevir|acikla|anlat|(?<! zaman )bul|(?<! toplanti.*)ac|bana (?:.* )?(?:soyle|yaz|gonder|ilet))(?:\w* m[iu]s[iu]n\w*)? $/,
]
/** Only a wish has these, also with a question in it: "Tell Maya what it says", "Could you write to Maya?" */
const commands = [
  /^ (?:tell|ask|send|write|message|text|let|inform|reply|answer|comment|create|add|make|set|mark|move|assign|remind|call|meet|meeting|schedule|plan|book|arrange|invite|start|join|attend) (?!from |of |by )/,
  / (?:بگ(?:و|ی|ویی|ویید|ید|ین)|(?:بنویس|بفرست|بپرس|بساز|بگذار|بذار|بزن|بگیر|بکن|کن)(?:ی|ید|ین)?|بد(?:ه|هی|هید|ی|ید|ین)) /,
  / (?:soyle|yaz|gonder|sor|ilet|bildir|ver|at|et|yap|kur|koy|ekle|olustur|planla|ayarla|ara|hatirlat|(?!\w*yor )\w+r m[iu]s[iu]n\w*) $/,
]

const sentencesOf = (text: string) => ownWords(text).split(/(?<=[.!?؟])\s+|\n+/)
const partsOf = (sentence: string) => sentence.split(/[,;:،؛]\s|\s(?:and|then|و|بعد|سپس|ve|sonra)\s/i)
const lineOf = (text: string) => lineUp(wordsOf(text)).replace(polite, '').replace(opening, '')
const fits = (text: string, patterns: RegExp[]) => patterns.some(pattern => pattern.test(lineOf(text)))

/** Whether somebody asks or wants to read something, perhaps beside a wish. */
const isCurious = (sentence: string) => /[?؟]\s*$/.test(sentence) || fits(sentence, [...questions, ...readings])

const wishes = (type: string, text: string) =>
  sentencesOf(text).some(sentence => {
    if (!isCurious(sentence)) return asksFor(type, sentence)
    // "Did Maya read it and answer Ben?" has no command, though it looks so.
    if (fits(sentence, [englishQuestion])) return false
    return partsOf(sentence).some(part => fits(part, commands) && !fits(part, readings) && asksFor(type, part))
  })

/** Whether somebody wants an action of this sort done. "Maya Chen" goes on with what they wanted `before`, a new question does not. */
export const isWished = (type: string, text: string, before: string) =>
  wishes(type, text) || (!sentencesOf(text).some(isCurious) && wishes(type, before))

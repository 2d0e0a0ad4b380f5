import { readMoment } from '#common/clips/notes/readMoment.ts'
import { toLatinDigits } from '#common/core/text/numbers.ts'
import { shorten } from '#common/core/text/plainText.ts'

export interface Chapter {
  title: string
  start_seconds: number
}

const MOST_CHAPTERS = 8
/** Of a summary. */
const SENTENCES = 4
const LONGEST_WITHOUT_SENTENCES = 800
/** Some languages write no spaces, and some people no full stops. */
const [LONGEST_TITLE, LONGEST_SENTENCE] = [100, 2000]

/** "[1:05] Then we press Save": the moment of a line, if it names one, and what is said there. */
export function readTranscriptLine(line: string) {
  const [tag = '', moment = ''] = /^\s*\[?((?:\d{1,2}:)?\d{1,3}:\d{2})\]?(?:\s+|$)/.exec(toLatinDigits(line)) ?? []
  return { seconds: readMoment(moment), text: line.slice(tag.length).trim() }
}

/** Chapters without anybody who understands the text: parts of it, each named by how it begins. */
export function chaptersFromTranscript(text: string, durationSeconds: number): Chapter[] {
  const paragraphs = text.split(/\n{2,}/).flatMap(part => part.trim() || [])
  const parts =
    paragraphs.length > 1
      ? paragraphs
      : text
          .trim()
          .split(/(?<=[.!?؟])\s+/)
          .filter(Boolean)
  const count = Math.min(MOST_CHAPTERS, Math.max(1, Math.ceil(parts.length / 3)))
  return Array.from({ length: count }, (_, at) => {
    const part = parts[Math.floor((at * parts.length) / count)] ?? ''
    const words = part.replace(/^\[[^\]]*\]\s*/, '').split(/\s+/)
    return {
      title: shorten(words.slice(0, 7).join(' '), LONGEST_TITLE) || `Chapter ${at + 1}`,
      start_seconds: Math.round((Math.max(0, durationSeconds) * at) / count),
    }
  })
}

/** Its most telling sentences, in their order. */
export function extractiveSummary(text: string) {
  const plain = text.replace(/\s+/g, ' ').trim()
  const sentences = (plain.match(/[^.!?؟]+(?:[.!?؟]+|$)/g) ?? []).map((sentence, at) => ({
    at,
    sentence: sentence.trim(),
    weight: Math.min(3, sentence.trim().split(' ').length / 8) + (at ? 0 : 1),
  }))
  const best = sentences
    .filter(({ sentence }) => sentence.length > 20)
    .toSorted((one, other) => other.weight - one.weight)
    .slice(0, SENTENCES)
    .toSorted((one, other) => one.at - other.at)
  return (
    best.map(({ sentence }) => shorten(sentence, LONGEST_SENTENCE)).join(' ') ||
    plain.slice(0, LONGEST_WITHOUT_SENTENCES)
  )
}

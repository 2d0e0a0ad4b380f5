import type { Copy } from '#common/core/text/createText.ts'
import type { Language } from '#common/core/text/language.ts'

// Nobody reads three languages, so in a build the scripts bring along the texts of one: see
// tools/oneLanguage.ts. Those of another come when somebody chooses it. In development all of them are there.

let spoken = document.documentElement.dataset.texts
let all: Record<string, Copy | undefined> = {}
const takers = new Map<string, (texts: Copy) => void>()

/** Hands over the texts of a `copy.ts` whenever those of another language have come. */
export function followTexts(home: string, take: (texts: Copy) => void) {
  takers.set(home, take)
  if (all[home]) take(all[home])
}

export const hasTexts = (language: Language) => !spoken || language === 'en' || language === spoken

/** Answers how to take them over, since the person may have chosen yet another language meanwhile. */
export async function loadTexts(language: Language) {
  const { texts } = document.querySelector<HTMLElement>(`template[lang=${language}]`)!.dataset
  const answer = await fetch(texts!)
  if (!answer.ok) throw new Error(`The texts are missing: ${answer.status}`)
  const loaded = (await answer.json()) as typeof all
  return () => {
    all = loaded
    spoken = language
    for (const [home, take] of takers) if (all[home]) take(all[home])
  }
}

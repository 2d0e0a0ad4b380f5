import type { useText } from '#client/documents/docs/copy.ts'

type Words = Parameters<ReturnType<typeof useText>>[0]
/** What stands below a heading, for people to go on with. */
type Below = 'p' | 'ul' | 'ol'

interface DocTemplate {
  name: Words
  headings: readonly (readonly [heading: Words, below: Below])[]
}

/** With what a new document can begin. */
export const DOC_TEMPLATES = {
  blank: { name: 'Blank document', headings: [] },
  meeting_notes: {
    name: 'Meeting notes',
    headings: [
      ['Agenda', 'ul'],
      ['Decisions', 'ul'],
      ['Action items', 'ul'],
    ],
  },
  project_brief: {
    name: 'Project brief',
    headings: [
      ['Outcome', 'p'],
      ['Scope', 'p'],
      ['Milestones', 'ul'],
      ['Risks', 'ul'],
    ],
  },
  sop: {
    name: 'Standard operating procedure',
    headings: [
      ['Purpose', 'p'],
      ['Owner', 'p'],
      ['Procedure', 'ol'],
      ['Review cadence', 'p'],
    ],
  },
  decision_log: {
    name: 'Decision log',
    headings: [
      ['Decision', 'p'],
      ['Context', 'p'],
      ['Alternatives considered', 'ul'],
      ['Owner and review date', 'p'],
    ],
  },
} satisfies Record<string, DocTemplate>

export type DocTemplateId = keyof typeof DOC_TEMPLATES
export const DOC_TEMPLATE_IDS = Object.keys(DOC_TEMPLATES) as DocTemplateId[]

/** The text that a new document begins with, in the language of whoever makes it. */
export function templateBody(id: DocTemplateId, t: ReturnType<typeof useText>) {
  const { name, headings }: DocTemplate = DOC_TEMPLATES[id]
  if (!headings.length) return ''
  const heading = (level: 1 | 2, words: Words) => `<h${level}>${t(words)}</h${level}>`
  const room = (below: Below) => (below === 'p' ? '<p><br></p>' : `<${below}><li><br></li></${below}>`)
  return heading(1, name) + headings.map(([words, below]) => heading(2, words) + room(below)).join('')
}

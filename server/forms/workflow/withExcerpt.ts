import type { RecordOf } from '#common/core/records.ts'
import type { FormAnswers } from '#common/forms/answers.ts'
import type { FormElement } from '#common/forms/schema.ts'

const saysWho = ({ type }: FormElement) => type !== 'DATE'

/** Answers as a response stores them. Lists show its first words: most visitors have no other name. */
export function withExcerpt(elements: FormElement[], submitted_data: FormAnswers) {
  const said = elements.filter(saysWho).map(({ id }) => submitted_data[id])
  const first = said.find(answer => typeof answer === 'string') as string | undefined
  return { submitted_data, excerpt: first?.trim().slice(0, 100) ?? '' }
}

/** What notifications tell it by. Nobody reads there what a confidential letter says. */
export const toldExcerpt = ({ correspondence, excerpt = '' }: RecordOf<'FormResponse'>) =>
  (correspondence?.classification ?? 'NORMAL') === 'NORMAL' ? excerpt : ''

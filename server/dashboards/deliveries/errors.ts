import { refusal } from '#server/core/errors.ts'

export const tooManyRecipients = refusal(
  409,
  'TOO_MANY_RECIPIENTS',
  'Your figures can go to {0} addresses in all. End another delivery first.',
)
export const wantsNoFigures = refusal(409, 'WANTS_NO_FIGURES', '{0} no longer wants these emails.')

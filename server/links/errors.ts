import { refusal } from '#server/core/errors.ts'

export const taskCircle = refusal(
  409,
  'TASK_CIRCLE',
  'These tasks would wait for each other, and none could ever begin.',
)

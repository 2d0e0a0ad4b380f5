import { refusal } from '#server/core/errors.ts'

export const nothingToSkip = refusal(409, 'AUTOMATION_NOTHING_TO_SKIP', 'No further run is planned.')

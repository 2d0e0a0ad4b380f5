import { refusal } from '#server/core/errors.ts'

export const noClips = refusal(409, 'NO_CLIPS', 'There is no clip in this folder.')
export const tooManyClips = refusal(409, 'TOO_MANY_CLIPS', 'At most {0} clips can be shared at once.')

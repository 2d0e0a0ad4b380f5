import { isGuest } from '#common/calls/guests.ts'
import type { RecordOf } from '#common/core/records.ts'
import { createText } from '#common/core/text/createText.ts'
import type { Language } from '#common/core/text/language.ts'

const textIn = createText({ '{0} (guest)': ['{0} (مهمان)', '{0} (misafir)'] })

type Participant = Pick<RecordOf<'CallParticipant'>, 'user_email' | 'user_name'>

/** How somebody in a call is called. Whoever has come by a link can call themselves what they like, and is marked. */
export const nameInCall = ({ user_email, user_name }: Participant, language: Language) =>
  isGuest(user_email) ? textIn(language)('{0} (guest)', user_name) : user_name

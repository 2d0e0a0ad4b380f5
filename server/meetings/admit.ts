import { normalizeEmails } from '#common/access/principals.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Changing } from '#server/core/feature.ts'
import { changePeople } from '#server/meetings/changePeople.ts'

/** Whoever comes into the call of a meeting, or is called into it, may read it from then on. */
export async function admit(
  c: Pick<Changing, 'queries'>,
  own: Pick<Changing, 'list' | 'update'>,
  meeting: RecordOf<'Meeting'>,
  email: string,
) {
  if (!meeting.member_emails.includes(email))
    await changePeople(c, own, [meeting], ({ member_emails, former_emails = [] }) => ({
      member_emails: normalizeEmails([...member_emails, email]),
      former_emails: former_emails.filter(each => each !== email),
    }))
}

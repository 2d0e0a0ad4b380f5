import { useText } from '#client/tasks/copy.ts'
import { MoreCount } from '#client/ui/kit/MoreCount.tsx'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { findProfiles, personName } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import type { RecordOf } from '#common/core/records.ts'

const MOST_FACES = 4

/** The faces of those who have something to do in a list, whoever has most of it first. */
export function ListPeople({ tasks }: { tasks: readonly RecordOf<'Task'>[] }) {
  const t = useText()
  const { everybody } = useMemberDirectory()
  const shares = new Map<string, number>()
  for (const email of tasks.flatMap(task => task.assignee_emails ?? [])) shares.set(email, (shares.get(email) ?? 0) + 1)
  const emails = [...shares].toSorted(([, one], [, other]) => other - one).map(([email]) => email)
  const people = findProfiles(everybody, emails)
  const others = people.slice(MOST_FACES).map(personName).join(', ')
  if (!people.length) return
  return (
    <ul aria-label={t('People at work here')} className="task-list-people">
      {people.slice(0, MOST_FACES).map((profile, at) => (
        <li key={emails[at]} data-tooltip={personName(profile)}>
          <PersonAvatar profile={profile} size={24} aria-label={personName(profile)} />
        </li>
      ))}
      <li>
        <MoreCount count={people.length - MOST_FACES} data-tooltip={others} />
      </li>
    </ul>
  )
}

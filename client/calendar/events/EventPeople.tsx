import { useText } from '#client/calendar/events/copy.ts'
import { UserMention } from '#client/chat/shared/message/UserMention.tsx'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { Face, PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { personName } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import { locales } from '#common/core/text/numbers.ts'

/** Somebody who takes part in an event, in whichever words it says so. */
export interface Participant {
  email: string
  name?: string
  isOrganizer: boolean
  status?: string
}

/** Each person once, whoever has called them together first, and then by name. */
function sortPeople(people: readonly Participant[], language: string) {
  const known = new Map<string, Participant>()
  for (const person of people) {
    const key = (person.email || person.name || '').toLowerCase()
    const earlier = known.get(key)
    if (key)
      known.set(key, {
        ...person,
        ...(earlier && {
          name: earlier.name || person.name,
          status: earlier.status || person.status,
          isOrganizer: earlier.isOrganizer || person.isOrganizer,
        }),
      })
  }
  const compare = new Intl.Collator(language).compare
  return [...known.values()].toSorted(
    (one, other) =>
      Number(other.isOrganizer) - Number(one.isOrganizer) || compare(one.name || one.email, other.name || other.email),
  )
}

/** Who comes to an event, and what they have answered. */
export function EventPeople({ people }: { people: readonly Participant[] }) {
  const t = useText()
  const { language } = useLanguage()
  const { everybody } = useMemberDirectory()
  if (people.length < 2) return null // nobody but the person
  const labels: Record<string, string> = {
    ACCEPTED: t('Accepted'),
    DECLINED: t('Declined'),
    TENTATIVE: t('Maybe'),
    MAYBE: t('Maybe'),
    INVITED: t('Awaiting'),
    NEEDS_ACTION: t('Awaiting'),
    NEEDSACTION: t('Awaiting'),
  }
  return (
    <ul className="grid gap-md">
      {sortPeople(people, locales[language]).map(({ email, name, isOrganizer, status = '' }) => {
        const member = everybody.find(each => each.email === email.toLowerCase())
        const shown = member ? personName(member) : name || email
        const label = isOrganizer ? t('Organizer') : labels[status.toUpperCase()]
        const text = (
          <span className="block min-w-0">
            <b dir="auto" className="block truncate ltr:text-left rtl:text-right">
              {shown}
            </b>
            <small className="type-caption text-muted">
              {joinFacts([member ? t('Ririda user') : t('External guest'), label])}
            </small>
          </span>
        )
        return (
          <li key={email || name} className="flex items-center gap-md">
            {member ? <PersonAvatar profile={member} size={28} /> : <Face name={shown} size={28} />}
            {member ? (
              <UserMention email={email} label={shown}>
                {text}
              </UserMention>
            ) : (
              text
            )}
          </li>
        )
      })}
    </ul>
  )
}

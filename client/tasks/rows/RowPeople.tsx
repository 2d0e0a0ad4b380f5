import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useText } from '#client/tasks/copy.ts'
import { RowCell } from '#client/tasks/rows/RowCell.tsx'
import { useTaskTable } from '#client/tasks/TaskTable.tsx'
import { RiridaUser } from '#client/ui/icons/RiridaUser.ts'
import { MoreCount } from '#client/ui/kit/MoreCount.tsx'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { findProfiles, personName } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'

const PeopleMenu = lazyPage(() => import('#client/ui/editors/PeopleMenu.tsx'), 'PeopleMenu')
/** As many as a column has room for, or one less and how many more there are. */
const MOST_FACES = 3

interface RowPeopleProps {
  emails: readonly string[]
  /** Missing for whoever may not change them. */
  onToggle?: (email: string, isSelected: boolean) => void
  onDone?: () => void
  /** Why nobody else can be chosen. */
  whyAlone?: string
}

/** The faces of those who work on a task. */
export function RowPeople({ emails, onToggle, onDone, whyAlone }: RowPeopleProps) {
  const t = useText()
  const { isPhone } = useTaskTable()
  const { everybody } = useMemberDirectory()
  const people = findProfiles(everybody, emails)
  const names = people.map(personName)
  const [first, ...others] = names
  const faces = people.length > MOST_FACES ? MOST_FACES - 1 : MOST_FACES
  return (
    <RowCell
      layer={PeopleMenu}
      options={onToggle ? { selected: emails, onToggle, whyAlone } : null}
      onDone={onDone}
      className="task-people"
    >
      <span className="sr-only">{`${t('Assignee')}: ${names.join(', ') || t('Unassigned')}`}</span>
      <span aria-hidden className="contents">
        {isPhone && !people.length && <RiridaUser size={20} />}
        {people.slice(0, faces).map((profile, at) => (
          <PersonAvatar key={emails[at]} profile={profile} size={20} title={names[at]} />
        ))}
        <MoreCount count={people.length - faces} data-tooltip={names.slice(faces).join(', ')} />
        <span className="task-people-name">
          <bdi>{first ?? t('Unassigned')}</bdi> <MoreCount count={others.length} />
        </span>
      </span>
    </RowCell>
  )
}

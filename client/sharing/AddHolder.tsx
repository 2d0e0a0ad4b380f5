import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/sharing/copy.ts'
import {
  Select,
  SelectContent,
  SelectGroup,
  SelectItem,
  SelectLabel,
  SelectTrigger,
  SelectValue,
} from '#client/ui/kit/Select.tsx'
import { PeopleMultiPicker } from '#client/ui/people/PeopleMultiPicker.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { MemberDirectoryEntry } from '#common/people/memberDirectory.ts'
import { isEmailAddress, normalizeMemberEmail } from '#common/people/memberEmails.ts'
import { localizedRoleName } from '#common/roles/roleNames.ts'
import type { Principal } from '#common/sharing/functions.ts'

interface AddHolderProps {
  members: readonly MemberDirectoryEntry[]
  isLoading: boolean
  teams: readonly RecordOf<'Team'>[]
  roles: readonly RecordOf<'Role'>[]
  /** Whoever has access already is not offered. */
  isHeld: (type: Principal['type'], id: string) => boolean
  onAdd: (who: Principal) => void
}

/** Chooses a person, a team or a role to share with. */
export function AddHolder({ members, isLoading, teams, roles, isHeld, onAdd }: AddHolderProps) {
  const t = useText()
  const { language } = useLanguage()
  const { may } = useWorkspaceAccess()
  const mayInvite = may('invite_guests') || may('members.manage') || may('roles.manage')
  const groups = [
    { type: 'TEAM', label: t('Teams'), records: teams },
    { type: 'ROLE', label: t('Roles'), records: roles },
  ] as const
  return (
    <div className="grid gap-sm md:grid-cols-2">
      <PeopleMultiPicker
        selectionMode="single"
        fitTrigger
        members={members.filter(({ email }) => !isHeld('USER', email))}
        loading={isLoading}
        ariaLabel={t('Add a person')}
        emptyLabel={t('Add a person')}
        secondaryLabel={t('Workspace members')}
        onToggle={email => onAdd({ type: 'USER', id: email })}
        offerFor={search => {
          const email = normalizeMemberEmail(search)
          const isKnown = isHeld('USER', email) || members.some(member => member.email === email)
          if (!mayInvite || isKnown || !isEmailAddress(email)) return
          return { label: t('Invite {0} as a guest', email), choose: () => onAdd({ type: 'USER', id: email }) }
        }}
      />
      <Select
        value=""
        onValueChange={value => {
          const [type, id] = value.split(/:(.*)/s) as ['TEAM' | 'ROLE', string]
          onAdd({ type, id })
        }}
      >
        <SelectTrigger aria-label={t('Add a team or role')}>
          <SelectValue placeholder={t('Add a team or role')} />
        </SelectTrigger>
        <SelectContent>
          {groups.map(
            ({ type, label, records }) =>
              records.length > 0 && (
                <SelectGroup key={type}>
                  <SelectLabel>{label}</SelectLabel>
                  {records.map(({ id, name }) => (
                    <SelectItem key={id} value={`${type}:${id}`} disabled={isHeld(type, id)}>
                      <bdi>{type === 'ROLE' ? localizedRoleName(name, language) : name}</bdi>
                    </SelectItem>
                  ))}
                </SelectGroup>
              ),
          )}
        </SelectContent>
      </Select>
    </div>
  )
}

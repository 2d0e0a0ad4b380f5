import { useMemo } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/teams/copy.ts'
import { Chip } from '#client/ui/kit/Chip.tsx'
import { CloseGlyph } from '#client/ui/kit/glyphs.tsx'
import { PeopleOptionList } from '#client/ui/people/PeopleOptionList.tsx'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { toProfiles } from '#client/ui/people/personProfile.ts'
import { normalizeEmails } from '#common/access/principals.ts'
import type { MemberDirectoryEntry } from '#common/people/memberDirectory.ts'
import { localizedRoleName } from '#common/roles/roleNames.ts'

interface TeamMemberPickerProps {
  members: readonly MemberDirectoryEntry[]
  selectedEmails: readonly string[]
  onChange: (emails: string[]) => void
  disabled?: boolean
  /** The dialog is there to choose people. */
  autoFocus?: boolean
  selectedLabel?: string
}

/** People to choose from, by a part of their name, address or role. Those who are chosen stand above. */
export function TeamMemberPicker({
  members,
  selectedEmails,
  onChange,
  disabled = false,
  autoFocus,
  selectedLabel,
}: TeamMemberPickerProps) {
  const t = useText()
  const { language } = useLanguage()
  const { records: roles } = useRecords('Role', { limit: 500 })
  const everybody = useMemo(() => {
    const roleOf = new Map(roles.map(({ id, name }) => [id, localizedRoleName(name, language)]))
    const roleIdOf = new Map(members.map(({ email, role_id }) => [email, role_id ?? '']))
    return toProfiles(members).map(person => ({ ...person, detail: roleOf.get(roleIdOf.get(person.email)!) }))
  }, [members, roles, language])
  const selected = normalizeEmails(selectedEmails)
  const toggle = (email: string) =>
    onChange(selected.includes(email) ? selected.filter(each => each !== email) : [...selected, email])

  return (
    <div className="flex min-w-0 flex-col gap-sm">
      {selected.length > 0 && (
        <div>
          <p className="rd-label">
            {selectedLabel ?? t('Selected members')} · {selected.length.toLocaleString(language)}
          </p>
          <ul className="flex max-h-[104px] flex-wrap overflow-y-auto">
            {selected.map(email => {
              const person = everybody.find(each => each.email === email) ?? { email, name: email }
              return (
                <li key={email} className="min-w-0">
                  <Chip aria-label={t('Remove {0}', person.name)} disabled={disabled} onClick={() => toggle(email)}>
                    <PersonAvatar profile={person} size={20} />
                    <bdi className="truncate">{person.name}</bdi>
                    <CloseGlyph />
                  </Chip>
                </li>
              )
            })}
          </ul>
        </div>
      )}
      {/* The list keeps its rows away from the edge, for menus. */}
      <div className="-mx-sm">
        <PeopleOptionList
          preserveSelectionOrder
          autoFocus={autoFocus} // oxlint-disable-line jsx-a11y/no-autofocus -- only where the caller says so
          profiles={everybody}
          selectedEmails={selected}
          isOptionDisabled={() => disabled}
          onToggle={toggle}
          searchPlaceholder={t('Search workspace members...')}
          labels={{ people: t('Workspace members'), noMatches: t('No workspace members found.') }}
        />
      </div>
    </div>
  )
}

import { useState } from 'react'
import { AccessPanel } from '#client/interactions/people/AccessPanel.tsx'
import { useText } from '#client/interactions/people/copy.ts'
import { InteractionPersonAvatar } from '#client/interactions/people/InteractionPersonAvatar.tsx'
import type { Colleague } from '#client/interactions/people/useColleagues.ts'
import { useRoleName } from '#client/interactions/people/useRoleName.ts'
import { RiridaSliders } from '#client/ui/icons/RiridaSliders.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import type { InteractionParticipant } from '#common/interactions/functions.ts'
import { INTERACTION_ROLES, type InteractionRole, type PermissionOverrides } from '#common/interactions/participants.ts'
import type { InteractionTerms } from '#common/interactions/terms.ts'

interface ParticipantRowProps {
  person: Colleague
  isSelf: boolean
  isOnline: boolean
  /** Nothing for whoever takes no part. */
  role?: InteractionRole
  overrides: PermissionOverrides
  terms: InteractionTerms
  record?: InteractionParticipant
  disabled: boolean
  onToggle: () => void
  onRole: (role: InteractionRole) => void
  onOverrides: (overrides: PermissionOverrides) => void
}

/** Somebody whom a workspace may send into an interaction, and what they may do there. */
export function ParticipantRow({
  person,
  isSelf,
  isOnline,
  role,
  overrides,
  terms,
  record,
  disabled,
  onToggle,
  onRole,
  onOverrides,
}: ParticipantRowProps) {
  const t = useText()
  const roleName = useRoleName()
  const [isOpen, setIsOpen] = useState(false)
  const { email, name } = person
  const isFull = terms.fullInteraction
  const isIntern = person.is_intern || !!record?.is_intern
  const isChosen = !!role && !isFull && !isIntern
  const known = { display_name: name, avatar_url: person.avatar_url ?? '', is_online: isOnline, ...record }
  const identity = (
    <>
      <InteractionPersonAvatar compact email={email} person={known} />
      <span className="grid min-w-0 text-start">
        <bdi className="truncate">{isSelf ? t('{0} (you)', name) : name}</bdi>
        {name !== email && <bdi className="truncate type-caption text-muted">{email}</bdi>}
      </span>
    </>
  )
  return (
    <li className="grid gap-xs py-xs">
      <div className="flex min-h-row items-center gap-sm">
        {isFull ? (
          <span className="flex min-w-0 flex-1 items-center gap-sm">{identity}</span>
        ) : (
          <label className="flex min-w-0 flex-1 cursor-pointer items-center gap-sm">
            <Checkbox
              aria-label={t('Select {0}', name)}
              checked={!!role}
              disabled={disabled}
              onCheckedChange={() => {
                setIsOpen(false)
                onToggle()
              }}
            />
            {identity}
          </label>
        )}
        {isIntern && <Badge variant="secondary">{t('Intern')}</Badge>}
        {person.isGuest && <Badge variant="secondary">{t('Guest')}</Badge>}
        {isFull && !isIntern && <Badge variant="outline">{t('Member')}</Badge>}
        {isChosen && (
          <>
            <Select value={role} disabled={disabled} onValueChange={next => onRole(next as InteractionRole)}>
              <SelectTrigger aria-label={t('Role for {0}', name)} className="w-auto flex-none">
                <SelectValue />
              </SelectTrigger>
              <SelectContent>
                {INTERACTION_ROLES.map(each => (
                  <SelectItem key={each} value={each}>
                    {roleName(each)}
                  </SelectItem>
                ))}
              </SelectContent>
            </Select>
            <RiridaIconButton
              type="button"
              label={t('Customize access for {0}', name)}
              aria-expanded={isOpen}
              onClick={() => setIsOpen(!isOpen)}
            >
              <RiridaSliders size={16} />
            </RiridaIconButton>
          </>
        )}
      </div>
      {isOpen && isChosen && (
        <AccessPanel
          name={name}
          role={role}
          overrides={overrides}
          terms={terms}
          record={record}
          disabled={disabled}
          onChange={onOverrides}
        />
      )}
    </li>
  )
}

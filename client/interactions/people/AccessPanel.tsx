import { useDates } from '#client/core/text/useDates.ts'
import { useText } from '#client/interactions/people/copy.ts'
import { useRoleName } from '#client/interactions/people/useRoleName.ts'
import { Switch } from '#client/ui/kit/Switch.tsx'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import type { InteractionParticipant } from '#common/interactions/functions.ts'
import {
  hasInteractionPermission,
  INTERACTION_PERMISSIONS,
  type InteractionPermissionKey,
  type InteractionRole,
  isBlocked,
  type PermissionOverrides,
} from '#common/interactions/participants.ts'
import type { InteractionTerms } from '#common/interactions/terms.ts'

interface AccessPanelProps {
  name: string
  role: InteractionRole
  overrides: PermissionOverrides
  terms: InteractionTerms
  /** Who takes part already: it tells who has decided what. */
  record?: InteractionParticipant
  disabled?: boolean
  onChange: (overrides: PermissionOverrides) => void
}

/** What one person may do, and whether that comes from their role, the terms or somebody's decision. */
export function AccessPanel({ name, role, overrides, terms, record, disabled, onChange }: AccessPanelProps) {
  const t = useText()
  const { formatDate } = useDates()
  const roleName = useRoleName()
  const labels: Record<InteractionPermissionKey, string> = {
    canChat: t('Write in the shared channel'),
    canDirectMessage: t('Direct messages'),
    canMentionWorkspace: t('Mention people'),
    canAssign: t('Assign tasks'),
    canShareTasks: t('Hand over tasks'),
    canRouteTasks: t('Route tasks'),
    canCreatePrivateTask: t('Create private linked tasks'),
    canManageContainers: t('Manage folders and lists'),
  }
  function reasonOf(key: InteractionPermissionKey) {
    if (isBlocked(key, terms)) {
      if (key === 'canMentionWorkspace') return t('Mentions are disabled by the shared agreement')
      if (key === 'canAssign') return t('Task assignment is disabled by the shared agreement')
      return t('Communication is disabled by the shared agreement')
    }
    const source = key in overrides ? t('Explicit override') : t('{0} role default', roleName(role))
    const {
      changed_by_email: by = record?.permissions_updated_by_email,
      changed_at: at = record?.permissions_updated_at,
    } = record?.permission_provenance?.[key] ?? {}
    return joinFacts([source, ...(by && at ? [by, formatDate(at, { dateStyle: 'medium', timeStyle: 'short' })] : [])])
  }
  const isOn = (key: InteractionPermissionKey) =>
    hasInteractionPermission(key, { role, permission_overrides: overrides }, terms)
  const decided = Object.keys(overrides).length

  return (
    <section aria-label={t('Access for {0}', name)} className="grid gap-sm rounded-md bg-surface-2 p-md">
      <h4 className="font-medium">{t('Access for {0}', name)}</h4>
      <p className="type-caption text-muted">
        {joinFacts([
          t('{0} enabled', INTERACTION_PERMISSIONS.filter(isOn).length),
          decided > 0 && (decided === 1 ? t('1 override') : t('{0} overrides', decided)),
        ])}
      </p>
      {INTERACTION_PERMISSIONS.map(key => (
        <div key={key} className="flex items-center gap-sm">
          <span className="grid min-w-0 flex-1">
            {labels[key]}
            <small className="type-caption text-muted">{reasonOf(key)}</small>
          </span>
          <Switch
            aria-label={t('{0} for {1}', labels[key], name)}
            checked={isOn(key)}
            disabled={disabled || isBlocked(key, terms)}
            onCheckedChange={next => onChange({ ...overrides, [key]: next })}
          />
        </div>
      ))}
    </section>
  )
}

import { useState } from 'react'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/focus/copy.ts'
import { saveFocusPolicy } from '#client/focus/shared/data.ts'
import { WholeNumberInput } from '#client/ui/editors/WholeNumberInput.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { hasAnyPermission } from '#common/access/permissions.ts'
import { MOST_MINUTES } from '#common/focus/focusState.ts'
import { type FocusPolicy, usualPolicy } from '#common/focus/policy.ts'
import { localizedRoleName } from '#common/roles/roleNames.ts'

const switches = {
  owners: 'The owner',
  admins: 'Admins',
  teamLeads: 'Team leads, for their own teams',
} as const

/** Who may disturb those who focus: everybody sees it, and who manages the workspace decides. */
export function WorkspaceFocusPolicy() {
  const t = useText()
  const canEdit = hasAnyPermission(useWorkspaceAccess().permissions, [
    'focus.policy.manage',
    'workspace.settings.manage',
  ])
  const { language } = useLanguage()
  const stored = useRecords('FocusPolicy', { limit: 1 })
  const roles = useRecords('Role', { limit: 200 })
  const [edited, setEdited] = useState<Partial<FocusPolicy>>({})
  const [isSaving, setIsSaving] = useState(false)
  const [problem, setProblem] = useState<unknown>()
  const error = stored.error ?? roles.error
  if (error || stored.isLoading || roles.isLoading)
    return <UnreadRecords error={error} reload={stored.error ? stored.reload : roles.reload} />

  const [record] = stored.records
  const known = Object.fromEntries(
    Object.entries(usualPolicy).map(([name, usual]) => [name, record?.[name as keyof FocusPolicy] ?? usual]),
  ) as unknown as FocusPolicy
  const policy = { ...known, ...edited }
  const isLocked = !canEdit || isSaving
  const hasChanges = JSON.stringify(policy) !== JSON.stringify(known)
  const edit = (patch: Partial<FocusPolicy>) => setEdited(edited => ({ ...edited, ...patch }))

  async function save() {
    setIsSaving(true)
    setProblem(undefined)
    try {
      await saveFocusPolicy({ policy, revision: record?.record_revision })
      setEdited({})
    } catch (problem) {
      setProblem(problem)
    }
    setIsSaving(false)
  }

  return (
    <div className="flex flex-col items-start gap-md pt-md">
      <p className="text-muted">
        {t('These may notify somebody who focuses all the same, of a message of theirs.')}{' '}
        {!canEdit && t('Only those who manage the workspace can change this.')}
      </p>
      {(Object.keys(switches) as (keyof typeof switches)[]).map(name => (
        <Checkbox
          key={name}
          checked={policy[name]}
          disabled={isLocked}
          onCheckedChange={isOn => edit({ [name]: isOn })}
        >
          {t(switches[name])}
        </Checkbox>
      ))}
      {roles.records
        .filter(({ preset }) => preset !== 'admin') // they stand above
        .map(({ id, name }) => (
          <Checkbox
            key={id}
            checked={policy.roles.includes(id)}
            disabled={isLocked}
            onCheckedChange={isOn =>
              edit({ roles: isOn ? [...policy.roles, id] : policy.roles.filter(role => role !== id) })
            }
          >
            <bdi>{localizedRoleName(name, language)}</bdi>
          </Checkbox>
        ))}
      <Checkbox
        checked={policy.requireReason}
        disabled={isLocked}
        onCheckedChange={requireReason => edit({ requireReason })}
      >
        {t('They have to say why')}
      </Checkbox>
      <FormField label={t('Minutes until they can do so again')}>
        <WholeNumberInput
          isField
          max={MOST_MINUTES}
          disabled={isLocked}
          value={policy.cooldownMinutes || null}
          onKeyDown={event => event.key === 'Enter' && event.preventDefault()} // which would begin to focus
          onChange={minutes => edit({ cooldownMinutes: minutes ?? 0 })}
        />
      </FormField>
      <ErrorNotice error={problem} />
      {canEdit && (
        <Button
          type="button"
          variant="secondary"
          busy={isSaving}
          disabled={!hasChanges || !(policy.cooldownMinutes >= 1)}
          onClick={() => void save()}
        >
          {t('Save for everybody')}
        </Button>
      )}
    </div>
  )
}

import { type SubmitEvent, useState } from 'react'
import { useText } from '#client/trash/copy.ts'
import { RiridaLock } from '#client/ui/icons/RiridaLock.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { retentionDays } from '#common/trash/retention.ts'

interface TrashRetentionSettingProps {
  /** What the workspace has stored. */
  days?: number
  canEdit: boolean
  onSave: (days: number) => Promise<unknown>
}

/** For how long deleted items can be restored. */
export function TrashRetentionSetting({ days, canEdit, onSave }: TrashRetentionSettingProps) {
  const t = useText()
  const stored = retentionDays(days)
  const [typed, setTyped] = useState<string | null>(null)
  const [isSaving, setIsSaving] = useState(false)
  const [hasFailed, setHasFailed] = useState(false)
  const value = typed ?? String(stored)
  const wanted = value.trim() ? Number(value) : NaN
  const isValid = Number.isInteger(wanted) && wanted >= 1 && wanted <= 365

  async function save(event: SubmitEvent) {
    event.preventDefault()
    if (!isValid || wanted === stored || isSaving) return
    setIsSaving(true)
    setHasFailed(false)
    try {
      await onSave(wanted)
      setTyped(null)
    } catch {
      setHasFailed(true)
    } finally {
      setIsSaving(false)
    }
  }

  return (
    <form noValidate onSubmit={event => void save(event)} className="mt-xl max-w-[440px]">
      <FormField
        label={t('Keep deleted items for (days)')}
        hint={
          <>
            {t('The workspace owner can set 1 to 365 days. The default is 30 days.')}{' '}
            {t('Applies to future deletions; existing items keep their displayed expiration dates.')}
          </>
        }
        error={hasFailed ? t('Retention could not be saved. Please try again.') : undefined}
      >
        <div className="flex items-center gap-sm">
          <Input
            type="number"
            inputMode="numeric"
            min={1}
            max={365}
            step={1}
            className="w-[96px]"
            value={value}
            disabled={!canEdit || isSaving}
            aria-invalid={!isValid || undefined}
            onChange={event => setTyped(event.target.value)}
          />
          {canEdit ? (
            <Button variant="secondary" busy={isSaving} disabled={!isValid || wanted === stored}>
              {isSaving ? t('Saving…') : t('Save retention')}
            </Button>
          ) : (
            <span className="flex items-center gap-xs text-muted">
              <RiridaLock size={16} />
              {t('Locked')}
            </span>
          )}
        </div>
      </FormField>
    </form>
  )
}

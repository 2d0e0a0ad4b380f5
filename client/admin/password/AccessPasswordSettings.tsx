import { type SubmitEvent, useState } from 'react'
import { useLocation } from 'react-router'
import { PasswordInput } from '#client/account/shared/password/PasswordInput.tsx'
import { PasswordStrengthChecklist } from '#client/account/shared/password/PasswordStrengthChecklist.tsx'
import { saveAccessPassword } from '#client/admin/data.ts'
import { useText } from '#client/admin/password/copy.ts'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecord } from '#client/core/data/useRecord.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { RiridaLock } from '#client/ui/icons/RiridaLock.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { CheckGlyph } from '#client/ui/kit/glyphs.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { SectionState } from '#client/ui/settings/SectionState.tsx'
import { SettingsPanel } from '#client/ui/settings/SettingsPanel.tsx'
import { passwordMeetsPolicy } from '#common/account/passwordPolicy.ts'

/** The password with which people begin whose accounts the workspace makes. Nobody can read it, only set another one. */
export default function AccessPasswordSettings() {
  const t = useText()
  const access = useWorkspaceAccess()
  const { record: workspace, isLoading, error, reload } = useRecord('Workspace', access.workspace?.id)
  const [isChanging, setIsChanging] = useState(false)
  const isSet = !!workspace?.login_password?.is_set
  return (
    <SectionState
      label={t('Access Password')}
      isLoading={isLoading && !workspace}
      error={!workspace && error}
      onRetry={reload}
    >
      <SettingsPanel
        icon={RiridaLock}
        title={t('Access Password')}
        description={t(
          'Accounts that you make for people begin with it. Signing in also takes a code that is mailed to them, and then everybody chooses a password of their own.',
        )}
      >
        {isSet && !isChanging ? (
          <Notice
            tone="success"
            icon={CheckGlyph}
            action={
              <Button type="button" variant="outline" size="sm" onClick={() => setIsChanging(true)}>
                {t('Change password')}
              </Button>
            }
          >
            {t('The access password is set')}
          </Notice>
        ) : (
          workspace && (
            <PasswordForm
              workspaceId={workspace.id}
              onSaved={() => setIsChanging(false)}
              onCancel={isSet ? () => setIsChanging(false) : undefined}
            />
          )
        )}
      </SettingsPanel>
    </SectionState>
  )
}

interface PasswordFormProps {
  workspaceId: string
  onSaved: () => void
  onCancel?: () => void
}

function PasswordForm({ workspaceId, onSaved, onCancel }: PasswordFormProps) {
  const t = useText()
  const [password, setPassword] = useState('')
  const [repeated, setRepeated] = useState('')
  const [problem, setProblem] = useState<unknown>()
  const [isSaving, setIsSaving] = useState(false)
  const { hash } = useLocation()
  const isValid = passwordMeetsPolicy(password) && password === repeated

  async function save(event: SubmitEvent) {
    event.preventDefault()
    if (!isValid || isSaving) return
    setIsSaving(true)
    setProblem(undefined)
    try {
      await saveAccessPassword(workspaceId, password)
      toast({ title: t('Access password saved') })
      onSaved()
    } catch (error) {
      setProblem(error)
      setIsSaving(false)
    }
  }

  return (
    <form noValidate autoComplete="off" className="grid gap-lg" onSubmit={event => void save(event)}>
      <FormField label={t('New password')}>
        <PasswordInput
          autoComplete="new-password"
          // oxlint-disable-next-line jsx-a11y/no-autofocus -- the person has just asked for this field
          autoFocus={!!onCancel || hash === '#new-password'}
          value={password}
          onChange={({ target }) => setPassword(target.value)}
        />
      </FormField>
      <FormField label={t('Repeat new password')}>
        <PasswordInput
          autoComplete="new-password"
          value={repeated}
          onChange={({ target }) => setRepeated(target.value)}
        />
      </FormField>
      <PasswordStrengthChecklist password={password} confirmPassword={repeated} includeMatch />
      <ErrorNotice error={problem} />
      <div className="flex gap-sm">
        <Button busy={isSaving} disabled={!isValid}>
          {t('Save password')}
        </Button>
        {onCancel && (
          <Button type="button" variant="ghost" disabled={isSaving} onClick={onCancel}>
            {t('Cancel')}
          </Button>
        )}
      </div>
    </form>
  )
}

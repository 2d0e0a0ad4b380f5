import { useState } from 'react'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useText } from '#client/people/copy.ts'
import { resetMemberPassword } from '#client/people/data.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '#client/ui/kit/Dialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { writeClipboardText } from '#client/ui/text/writeClipboardText.ts'
import type { PeopleRow } from '#common/people/peopleRows.ts'

interface PasswordDialogProps {
  workspaceId: string
  row: PeopleRow
  onClose: () => void
}

/** Gives somebody a password to begin anew with. It is shown once, and nowhere kept. */
export function PasswordDialog({ workspaceId, row, onClose }: PasswordDialogProps) {
  const t = useText()
  const [password, setPassword] = useState('')
  const [problem, setProblem] = useState('')
  const [isBusy, setIsBusy] = useState(false)

  async function resetMemberLoginPassword() {
    setProblem('')
    setIsBusy(true)
    try {
      setPassword((await resetMemberPassword(workspaceId, row.id)).temporary_password)
    } catch (error) {
      setProblem(localizeUiError(error))
    } finally {
      setIsBusy(false)
    }
  }

  const copy = () =>
    attempt(() => writeClipboardText(password), { done: t('Password copied'), failed: t('Password not copied') })

  return (
    <Dialog open onOpenChange={isOpen => isOpen || onClose()}>
      <DialogContent>
        <DialogHeader>
          <DialogTitle>{t('Reset password')}</DialogTitle>
          <DialogDescription>
            {password
              ? t('Tell {0} this password. It is shown only now, and they choose their own with it.', row.name)
              : t('{0} is signed out everywhere and gets a password to begin anew with.', row.name)}
          </DialogDescription>
        </DialogHeader>
        {password && (
          <FormField label={t('Temporary password')}>
            <Input readOnly dir="ltr" value={password} onFocus={event => event.target.select()} />
          </FormField>
        )}
        {problem && <Notice tone="danger">{problem}</Notice>}
        <DialogFooter>
          <Button type="button" variant="ghost" onClick={onClose}>
            {password ? t('Done') : t('Cancel')}
          </Button>
          {password ? (
            <Button type="button" onClick={() => void copy()}>
              {t('Copy password')}
            </Button>
          ) : (
            <Button type="button" busy={isBusy} onClick={() => void resetMemberLoginPassword()}>
              {t('Reset password')}
            </Button>
          )}
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}

/*
 * Makes sure that a new recovery key is kept before the person goes on. The key can be copied or
 * downloaded, but the form opens only when the box is ticked and the last characters are typed
 * correctly. Submitting then calls `confirmRecoveryKey`; if that fails, a second button offers to
 * put the confirmation off. The dialog has no callback for closing, so whoever renders it has to
 * take it away.
 */
import '#client/vault/door/door.css'
import { type SubmitEvent, useState } from 'react'
import { downloadBlob } from '#client/core/files/downloads.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaCheck } from '#client/ui/icons/RiridaCheck.ts'
import { RiridaCopy } from '#client/ui/icons/RiridaCopy.ts'
import { RiridaDownload } from '#client/ui/icons/RiridaDownload.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { Dialog, DialogContent, DialogDescription, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { writeClipboardText } from '#client/ui/text/writeClipboardText.ts'
import { useText } from '#client/vault/door/copy.ts'
import { confirmRecoveryKey, forgetRecoveryKey } from '#client/vault/shared/vaultKeys.ts'

/** So much of the key people type to show that they have it. */
const ENDING = 8

/**
 * Makes typing forgiving: blanks and hyphens go, and small letters become capitals, so 'ab-cd 12'
 * and 'ABCD12' are the same.
 */
const compact = (text: string) => text.replace(/[\s-]/g, '').toUpperCase()

/** Shows a new recovery key, the only time that anybody sees it, until the person says that they have kept it. */
export function RecoveryKeyDialog({ code }: { code: string }) {
  const t = useText()
  const [isCopied, setIsCopied] = useState(false)
  const [isSaved, setIsSaved] = useState(false)
  const [ending, setEnding] = useState('')
  const [isBusy, setIsBusy] = useState(false)
  const [problem, setProblem] = useState<unknown>()
  // Both sides are compacted before the cut, so a hyphen within the ending does not count as one
  // of the eight. The match is exact: the whole key pasted in is too long and does not pass.
  const isRight = compact(ending) === compact(code).slice(-ENDING)
  const isConfirmed = isSaved && isRight
  const groups = code.split('-')

  // The tick and 'Copied' appear only once the clipboard has taken the key; a failed write leaves
  // the button as it was.
  const copy = () => attempt(() => writeClipboardText(code).then(() => setIsCopied(true)), { failed: t('Not copied') })
  const download = () => {
    const lines = [
      t('Ririda Vault recovery key'),
      '',
      code,
      '',
      t(
        'Keep this file private. The key requires workspace-admin approval before it can reset your Vault master password.',
      ),
    ]
    // The charset is named because the lines around the key may be Persian or Turkish. The key has
    // a line to itself, so it can be picked out whole.
    const file = new Blob([lines.join('\n')], { type: 'text/plain;charset=utf-8' })
    return attempt(() => downloadBlob(file, 'ririda-vault-recovery-key.txt'), { failed: t('The file was not saved') })
  }
  async function submit(event: SubmitEvent) {
    event.preventDefault()
    // Guards the handler itself, not just the button: without the tick and the right ending, or
    // while a confirmation is under way, a submit does nothing.
    if (!isConfirmed || isBusy) return
    setIsBusy(true)
    // The failure is caught here and kept for the notice, so the line below runs either way and
    // the button can be pressed again.
    await confirmRecoveryKey().catch(setProblem)
    setIsBusy(false)
  }

  // `open` is fixed, and Escape and clicks outside are cancelled, so a stray key or click cannot
  // lose a key that has not been saved.
  return (
    <Dialog open historyBack={false}>
      <DialogContent
        className="vault-key"
        hideCloseButton
        onEscapeKeyDown={event => event.preventDefault()}
        onInteractOutside={event => event.preventDefault()}
      >
        <form noValidate onSubmit={event => void submit(event)}>
          <DialogHeader>
            <DialogTitle>{t('Save your Vault recovery key')}</DialogTitle>
            <DialogDescription>
              {t(
                'This key, together with workspace-admin approval, restores your Vault data if you forget the master password.',
              )}
            </DialogDescription>
          </DialogHeader>
          <div className="vault-key-paper">
            <code dir="ltr" aria-label={code} className="vault-key-code">
              {groups.map((group, at) => {
                // The ending begins in the middle of a group.
                const plain = Math.max(0, group.length + groups.slice(at + 1).join('').length - ENDING)
                // `plain` is how many characters of this group come before the ending. With
                // ABCDE-FGHIJ-KLMNP the last group gives 5 + 0 - 8, raised to 0, and is underlined
                // whole. The middle one gives 5 + 5 - 8 = 2, so FG stays plain and HIJ is
                // underlined. The first gives 7, more than its length, and gets no underline.
                // Together that is 3 + 5 = 8 characters.
                return (
                  <span key={at}>
                    {group.slice(0, plain)}
                    {plain < group.length && <u>{group.slice(plain)}</u>}
                  </span>
                )
              })}
            </code>
            <div>
              <Button type="button" variant="outline" onClick={() => void download()}>
                <RiridaDownload size={16} aria-hidden />
                {t('Download')}
              </Button>
              <Button type="button" variant="outline" onClick={() => void copy()}>
                {isCopied ? <RiridaCheck size={16} aria-hidden /> : <RiridaCopy size={16} aria-hidden />}
                {isCopied ? t('Copied') : t('Copy')}
              </Button>
            </div>
          </div>
          <p className="rd-hint">
            {t('Ririda does not store a readable copy. Keep it somewhere safe outside this account.')}
          </p>
          <Checkbox checked={isSaved} onChange={event => setIsSaved(event.target.checked)}>
            {t('I saved this key somewhere safe')}
          </Checkbox>
          <FormField
            label={t('To verify, enter the final 8 characters of the key')}
            hint={t('They are underlined above.')}
            error={
              compact(ending).length >= ENDING && !isRight ? t('These are not its final 8 characters.') : undefined
            }
          >
            <Input
              dir="ltr"
              autoComplete="off"
              autoCapitalize="characters"
              spellCheck={false}
              value={ending}
              onChange={event => setEnding(event.target.value)}
            />
          </FormField>
          <ErrorNotice error={problem} />
          <Button disabled={!isConfirmed} busy={isBusy}>
            {t('Continue to Vault')}
          </Button>
          {!!problem && (
            // Nobody is shut out of their own vault because an answer is missing.
            <Button type="button" variant="ghost" onClick={forgetRecoveryKey}>
              {t('Confirm it next time')}
            </Button>
          )}
        </form>
      </DialogContent>
    </Dialog>
  )
}

/*
 * Composes a formal notice and publishes it to all internal members or to one chosen person. All
 * fields live in a single draft, which is handed to publishNotice as it stands. The choice of
 * audience appears only for those who may address one person, and choosing that audience brings up
 * the member picker. The form dialog runs the save and is told through canSave when the draft is
 * complete.
 */
import { useState } from 'react'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useText } from '#client/office/notices/copy.ts'
import { publishNotice } from '#client/office/notices/data.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { OrganizationMemberPicker } from '#client/ui/people/OrganizationMemberPicker.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { MAX_NOTICE_BODY, MAX_NOTICE_TITLE, type UnsentNotice } from '#common/office/notices/formalNotice.ts'

interface NewNoticeDialogProps {
  /**
   * While this is false the audience cannot be changed, so the draft keeps its initial WORKSPACE.
   */
  canTargetPerson: boolean
  onClose: () => void
}

/** Writes an official message to everybody in the company, or to one person. */
export function NewNoticeDialog({ canTargetPerson, onClose }: NewNoticeDialogProps) {
  const t = useText()
  const { user } = useAuth()
  const { colleagues: members } = useMemberDirectory()
  // The initializer is a function, so the id is drawn once per mounted dialog and not on each
  // render. Typing keeps it, and pressing send again after a failure sends the same requestId.
  const [draft, setDraft] = useState<UnsentNotice>(() => ({
    requestId: crypto.randomUUID(),
    title: '',
    body: '',
    audience: 'WORKSPACE',
    recipient: '',
  }))
  // Copies the draft of the current render and replaces only the given part, which is how
  // requestId survives each edit.
  const change = (part: Partial<UnsentNotice>) => setDraft({ ...draft, ...part })
  // Going back to WORKSPACE hides the picker but leaves the recipient in the draft, so a return to
  // PERSON finds the same one picked.
  const isForPerson = draft.audience === 'PERSON'
  // Spaces do not count as text: a title "Holiday" with a blank message is not ready. With both
  // filled in, WORKSPACE is ready at once, and PERSON only after a recipient is picked.
  const isReady = !!draft.title.trim() && !!draft.body.trim() && (!isForPerson || !!draft.recipient)
  const everybody = t('All internal workspace members')

  // The picker leaves out the writer and interns, so neither can be chosen as the single
  // recipient.
  return (
    <FormDialog
      title={t('New formal notice')}
      description={t('The recipient list is fixed when you send this notice.')}
      saveLabel={t('Send notice')}
      canSave={isReady}
      save={() => publishNotice(draft)}
      onClose={onClose}
      className="md:w-[560px]"
    >
      <FormField label={t('Title')}>
        <Input
          required
          dir="auto"
          maxLength={MAX_NOTICE_TITLE}
          value={draft.title}
          onChange={event => change({ title: event.target.value })}
        />
      </FormField>
      <FormField label={t('Message')}>
        <Textarea
          required
          dir="auto"
          rows={6}
          maxLength={MAX_NOTICE_BODY}
          value={draft.body}
          onChange={event => change({ body: event.target.value })}
        />
      </FormField>
      {canTargetPerson ? (
        <FormField label={t('Audience')}>
          <Select
            value={draft.audience}
            onValueChange={audience => change({ audience: audience as UnsentNotice['audience'] })}
          >
            <SelectTrigger>
              <SelectValue />
            </SelectTrigger>
            <SelectContent>
              <SelectItem value="WORKSPACE">{everybody}</SelectItem>
              <SelectItem value="PERSON">{t('One person')}</SelectItem>
            </SelectContent>
          </Select>
        </FormField>
      ) : (
        <p className="text-muted">{everybody}</p>
      )}
      {isForPerson && (
        <div>
          <span className="rd-label">{t('Recipient')}</span>
          <OrganizationMemberPicker
            label={t('Recipient')}
            members={members.filter(({ email, is_intern }) => email !== user?.email && !is_intern)}
            value={draft.recipient}
            onChange={recipient => change({ recipient })}
          />
        </div>
      )}
    </FormDialog>
  )
}

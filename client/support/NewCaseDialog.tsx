import { useState } from 'react'
import { draftKey, readDraft, removeDraft, writeDraft } from '#client/core/device/drafts.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useUploads } from '#client/files/shared/useUploads.ts'
import { useText } from '#client/support/copy.ts'
import { announceCases, openSupportCase } from '#client/support/data.ts'
import { SupportAttachmentPicker } from '#client/support/SupportAttachmentPicker.tsx'
import { useCodeLabel } from '#client/support/useCodeLabel.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import type { SupportCategoryDefinition } from '#common/support/categories.ts'
import { mostMessage } from '#common/support/settings.ts'

interface NewCaseDialogProps {
  workspaceId: string
  categories: readonly SupportCategoryDefinition[]
  onAsked: (id: string) => void
  onClose: () => void
}

/** Asks what somebody needs help with. What they have typed is still there when they come back. */
export function NewCaseDialog({ workspaceId, categories, onAsked, onClose }: NewCaseDialogProps) {
  const t = useText()
  const { categoryName } = useCodeLabel()
  const scope = draftKey('support-case', workspaceId)
  const titleScope = draftKey('support-case-title', workspaceId)
  const [chosen, setChosen] = useState('question')
  const open = categories.filter(({ retired }) => !retired)
  const category = (open.find(({ id }) => id === chosen) ?? open[0])?.id ?? 'general' // which is always there
  const [title, setTitle] = useState(() => readDraft(titleScope))
  const [description, setDescription] = useState(() => readDraft(scope))
  const uploads = useUploads(scope, { purpose: 'task_activity_attachment', workspaceId, most: 1 })
  const request = useRequest('SUPPORT_CASE')

  async function save() {
    const { id } = await uploads.send(attachments => {
      const question = {
        workspace_id: workspaceId,
        title: title.trim(),
        description: description.trim(),
        category,
        attachments,
      }
      return request.send(openSupportCase, question, question.title)
    })
    for (const each of [scope, titleScope]) removeDraft(each)
    announceCases()
    onAsked(id)
  }
  return (
    <FormDialog
      title={t('Ask for help')}
      description={t('The Ririda team reads it, and nobody else in your workspace.')}
      saveLabel={t('Send')}
      className="support-new"
      canSave={!!title.trim() && !!description.trim()}
      save={save}
      request={request}
      savesItself
      onClose={onClose}
    >
      <FormField label={t('What is it about?')}>
        <Select value={category} onValueChange={setChosen}>
          <SelectTrigger>
            <SelectValue />
          </SelectTrigger>
          <SelectContent>
            {open.map(({ id }) => (
              <SelectItem key={id} value={id}>
                {categoryName(id, categories)}
              </SelectItem>
            ))}
          </SelectContent>
        </Select>
      </FormField>
      <FormField label={t('In a few words')}>
        <Input
          dir="auto"
          maxLength={200}
          value={title}
          onChange={({ target }) => {
            setTitle(target.value)
            writeDraft(titleScope, target.value)
          }}
        />
      </FormField>
      <FormField label={t('Description')} hint={t('What did you want to do, and what happened instead?')}>
        <Textarea
          rows={5}
          className="max-h-[40vh]"
          maxLength={mostMessage}
          value={description}
          onPaste={uploads.paste}
          onChange={({ target }) => {
            setDescription(target.value)
            writeDraft(scope, target.value)
          }}
        />
      </FormField>
      <SupportAttachmentPicker uploads={uploads} />
    </FormDialog>
  )
}

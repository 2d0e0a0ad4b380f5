import { useState } from 'react'
import { useNavigate } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useText } from '#client/documents/docs/copy.ts'
import { createDoc } from '#client/documents/docs/data.ts'
import {
  DOC_TEMPLATE_IDS,
  DOC_TEMPLATES,
  type DocTemplateId,
  templateBody,
} from '#client/documents/docs/docTemplates.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { ChoiceCards } from '#client/ui/kit/ChoiceCards.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface NewDocProps {
  folder?: RecordOf<'DocFolder'>
  /** With what it begins, unless the person chooses something else. */
  template?: DocTemplateId
  onClose: () => void
}

export default function NewDoc({ folder, template = 'blank', onClose }: NewDocProps) {
  const t = useText()
  const navigate = useNavigate()
  const [title, setTitle] = useState('')
  const [template_id, setTemplate] = useState(template)
  const scope_id = getActiveWorkspaceId()
  const request = useRequest('DOC', folder?.id ?? scope_id)

  async function create() {
    const name = title.trim()
    const { scope_type = 'WORKSPACE' } = folder ?? {}
    const { doc } = await request.send(
      createDoc,
      {
        workspace_id: scope_id,
        scope_type,
        scope_id: folder?.scope_id ?? scope_id,
        title: name,
        body_rich: templateBody(template_id, t),
        template_id,
        is_private: false,
        ...(folder && { folder_id: folder.id }),
      },
      name,
    )
    toast({ title: t('Document created') })
    void navigate(createPageUrl('Docs', { doc_id: doc.id }), { state: { newDoc: doc.id } })
  }
  return (
    <FormDialog
      title={t('New document')}
      saveLabel={t('Create')}
      canSave={!!title.trim()}
      request={request}
      save={create}
      onClose={onClose}
    >
      <FormField label={t('Title')}>
        <Input required maxLength={500} value={title} onChange={event => setTitle(event.target.value)} />
      </FormField>
      <ChoiceCards
        label={t('Begin with')}
        value={template_id}
        onValueChange={setTemplate}
        options={DOC_TEMPLATE_IDS.map(value => {
          const { name, headings } = DOC_TEMPLATES[value]
          const description = headings.map(([heading]) => t(heading)).join(' · ') || t('An empty page')
          return { value, title: t(name), description }
        })}
      />
    </FormDialog>
  )
}

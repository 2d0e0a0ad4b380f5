/*
 * Asks for the title and type of a new board, creates it in the active workspace and opens its
 * page. The two fields are local state; the form dialog calls create to save and shares the
 * request object with it. Saving needs a title that is more than blanks.
 */
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useText } from '#client/documents/boards/copy.ts'
import { createCanvas } from '#client/documents/boards/data.ts'
import { RiridaNetwork } from '#client/ui/icons/RiridaNetwork.ts'
import { RiridaStickyNote } from '#client/ui/icons/RiridaStickyNote.ts'
import { ChoiceCards } from '#client/ui/kit/ChoiceCards.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import type { CanvasType } from '#common/documents/boards/boardContent.ts'

export function NewBoardDialog({ onClose }: { onClose: () => void }) {
  const t = useText()
  const navigate = useNavigate()
  const request = useRequest('CANVAS')
  const [title, setTitle] = useState('')
  const [type, setType] = useState<CanvasType>('WHITEBOARD')

  async function create() {
    // Read when the form is saved, not when the dialog opens, so the board goes to the workspace
    // that is active at that moment.
    const workspace = getActiveWorkspaceId()
    // The workspace is also the scope, hence the same id twice.
    const place = { workspace_id: workspace, scope_type: 'WORKSPACE', scope_id: workspace } as const
    const name = title.trim()
    // If the request is rejected, the await throws and the line that opens the page is not
    // reached.
    const { canvas } = await request.send(createCanvas, { ...place, type, title: name, is_private: false }, name)
    // The id comes from the answer, so this has to wait for it. Nothing waits for the navigation
    // itself.
    void navigate(createPageUrl('Canvases', { canvas_id: canvas.id }))
  }
  return (
    <FormDialog
      title={t('New board')}
      saveLabel={t('Create')}
      canSave={!!title.trim()}
      request={request}
      save={create}
      onClose={onClose}
    >
      <FormField label={t('Title')}>
        <Input required maxLength={255} value={title} onChange={event => setTitle(event.target.value)} />
      </FormField>
      <ChoiceCards
        label={t('Type')}
        value={type}
        onValueChange={setType}
        options={[
          {
            value: 'WHITEBOARD',
            title: t('Whiteboard'),
            description: t('Notes and shapes on a large plane'),
            icon: RiridaStickyNote,
          },
          {
            value: 'MINDMAP',
            title: t('Mind map'),
            description: t('Ideas that branch from one in the centre'),
            icon: RiridaNetwork,
          },
        ]}
      />
    </FormDialog>
  )
}

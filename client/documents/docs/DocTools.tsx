import type { ReactNode } from 'react'
import { openOrlek } from '#client/assistant/shared/openOrlek.ts'
import { useIsOrlekOffered } from '#client/core/access/useIsOrlekOffered.ts'
import { useText } from '#client/documents/docs/copy.ts'
import { DocMenu } from '#client/documents/docs/DocMenu.tsx'
import { openDocVersions } from '#client/documents/docs/openDocVersions.ts'
import { type EditedDoc, useDocEditing } from '#client/documents/docs/useDocEditing.ts'
import { openSharing } from '#client/sharing/shared/openSharing.ts'
import { ConnectedCrmRecords } from '#client/ui/frame/ConnectedCrmRecords.tsx'
import { RiridaAi } from '#client/ui/icons/RiridaAi.ts'
import { RiridaHistory } from '#client/ui/icons/RiridaHistory.ts'
import { RiridaShare } from '#client/ui/icons/RiridaShare.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

/** What can be done with the whole document. `children` stand before the button that saves it. */
export function DocTools({ doc, onSaved, children }: EditedDoc & { children?: ReactNode }) {
  const t = useText()
  const isOrlekOffered = useIsOrlekOffered()
  const editing = useDocEditing(doc, onSaved)
  const { isUnsaved, isOnlyHere, isSaving, isEditor, mayEdit } = editing
  return (
    <div className="doc-tools">
      {isUnsaved && (
        <small className="doc-kept">{t(isOnlyHere ? 'Only kept until this page closes' : 'Kept on this device')}</small>
      )}
      <ConnectedCrmRecords sourceEntity="Doc" sourceId={doc.id} workspaceId={doc.workspace_id} />
      {isEditor && (
        <RiridaIconButton label={t('Earlier versions')} onClick={() => openDocVersions({ id: doc.id })}>
          <RiridaHistory size={16} />
        </RiridaIconButton>
      )}
      <RiridaIconButton label={t('Share')} onClick={() => openSharing('Doc', doc)}>
        <RiridaShare size={16} />
      </RiridaIconButton>
      {isOrlekOffered && (
        <RiridaIconButton
          label={t('Ask Orlek')}
          onClick={() => openOrlek({ context: { type: 'document', id: doc.id } })}
        >
          <RiridaAi size={16} />
        </RiridaIconButton>
      )}
      <DocMenu doc={doc} mayEdit={mayEdit} />
      {children}
      {mayEdit && (
        <Button size="sm" busy={isSaving} disabled={!isUnsaved} onClick={() => void editing.saveDoc()}>
          {t('Save')}
        </Button>
      )}
    </div>
  )
}

import { useEffect, useEffectEvent } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useText } from '#client/documents/docs/copy.ts'
import { readRegistration } from '#client/documents/docs/data.ts'
import { useDocEditing } from '#client/documents/docs/useDocEditing.ts'
import { RecordRegistrationPanel } from '#client/office/shared/RecordRegistrationPanel.tsx'
import { useRegistrationAvailability } from '#client/office/shared/useRegistrationAvailability.ts'
import type { RecordOf } from '#common/core/records.ts'

/** The official numbers of a document, where the workspace gives out any. */
export function DocNumbers({ doc, mayEdit }: { doc: RecordOf<'Doc'>; mayEdit: boolean }) {
  const t = useText()
  const { setupReady } = useRegistrationAvailability(doc.workspace_id, mayEdit, 'Doc')
  const { answer, refresh } = useAnswer(() => readRegistration({ entity: 'Doc', id: doc.id }))
  const renew = useEffectEvent(refresh)
  useEffect(() => renew(), [doc.updated_date]) // who registers it says which state they have seen
  const { saveFirst } = useDocEditing(doc)
  const isNumbered = !!answer?.registrations.length || !!answer?.subject?.corrects
  const mayRegister = setupReady && mayEdit
  if (!answer || !(isNumbered || mayRegister)) return null
  return (
    <div className="doc-numbers">
      <RecordRegistrationPanel
        entity="Doc"
        id={doc.id}
        workspaceId={doc.workspace_id}
        state={answer}
        mayRegister={mayRegister}
        mayCorrect={mayEdit}
        beforeRegister={saveFirst}
        onChange={refresh}
      />
      {!!doc.registered_revision && !doc.corrected_by && (
        <p className="rd-hint">
          {t('This has an official number, and stays as it is. Correct it to write another text.')}
        </p>
      )}
    </div>
  )
}

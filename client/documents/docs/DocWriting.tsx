import '#client/documents/docs/docs.css'
import '#client/ui/editors/editors.css'
import type { KeyboardEvent } from 'react'
import { useLocation } from 'react-router'
import { useText } from '#client/documents/docs/copy.ts'
import { LinkedTasks } from '#client/documents/docs/LinkedTasks.tsx'
import { LostDocText } from '#client/documents/docs/LostDocText.tsx'
import { openDocVersions } from '#client/documents/docs/openDocVersions.ts'
import { type EditedDoc, useDocEditing } from '#client/documents/docs/useDocEditing.ts'
import { useOpenLink } from '#client/documents/docs/useOpenLink.tsx'
import { NativeRichTextEditor } from '#client/ui/editors/NativeRichTextEditor.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'

/** Title and text of a document, to write in. */
export function DocWriting({ doc, onSaved }: EditedDoc) {
  const t = useText()
  const editing = useDocEditing(doc, onSaved)
  const openLink = useOpenLink()
  /** Whoever has just made it goes on to write. */
  const isNew = (useLocation().state as { newDoc?: string } | null)?.newDoc === doc.id
  const { title, body, isBehind, isClosed, isSaving, mayEdit, type } = editing

  function saveWithKeys(event: KeyboardEvent) {
    if (event.key.toLowerCase() !== 's' || !(event.ctrlKey || event.metaKey) || event.altKey) return
    event.preventDefault() // the browser would save the page
    if (mayEdit && !isSaving) void editing.saveDoc()
  }
  return (
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- the keys and links of what lies in it
    <article className="doc-writing" onKeyDown={saveWithKeys} onClick={openLink}>
      {isBehind && (
        <Notice
          action={
            <Button variant="link" onClick={() => openDocVersions({ id: doc.id })}>
              {t('Show the other text')}
            </Button>
          }
        >
          {t('Somebody else has saved this document while you were writing. Your text is still here.')}
        </Notice>
      )}
      {isClosed && <LostDocText id={doc.id} isBeside />}
      <textarea
        aria-label={t('Title')}
        placeholder={t('Untitled')}
        dir="auto"
        rows={1}
        maxLength={500}
        readOnly={!mayEdit}
        value={title}
        onChange={event => type({ title: event.target.value.replace(/\n/g, ' ') })}
        className="text-in-place doc-title"
      />
      <LinkedTasks doc={doc} mayEdit={mayEdit} />
      <NativeRichTextEditor
        look="page"
        startsFocused={isNew}
        label={t('Text')}
        placeholder={t('Write here…')}
        readOnly={!mayEdit}
        value={body}
        onChange={html => type({ body: html })}
      />
    </article>
  )
}

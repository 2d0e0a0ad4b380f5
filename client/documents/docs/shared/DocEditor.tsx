import { DocTools } from '#client/documents/docs/DocTools.tsx'
import { DocWriting } from '#client/documents/docs/DocWriting.tsx'
import type { EditedDoc } from '#client/documents/docs/useDocEditing.ts'

/** A document with its tools, for places outside of its own page. */
export default function DocEditor(edited: EditedDoc) {
  return (
    <section className="doc-editor">
      <DocTools {...edited} />
      <DocWriting key={edited.doc.id} {...edited} />
    </section>
  )
}

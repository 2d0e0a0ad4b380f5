import { useRef, useState } from 'react'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { updateLibraryItem } from '#client/documents/data.ts'
import { sanitizeDocumentDescription } from '#client/documents/details/sanitizeDocumentDescription.ts'
import { useText } from '#client/documents/shared/copy.ts'
import { NativeRichTextEditor } from '#client/ui/editors/NativeRichTextEditor.tsx'
import { useSaveOnLeave } from '#client/ui/editors/useSaveOnLeave.ts'
import { Notice } from '#client/ui/kit/Notice.tsx'
import type { DocumentNode } from '#common/documents/documentNode.ts'

interface Typed {
  html: string
  /** The item as it was when the person began to type. */
  seen: DocumentNode
}

/** Saves when the person leaves it. If somebody else was faster, what was typed stays, and can be saved on top of theirs. */
export default function DescriptionEditor({ item }: { item: DocumentNode }) {
  const t = useText()
  const [typed, setTyped] = useState<Typed>()
  const [problem, setProblem] = useState<unknown>()
  const latest = useRef<Typed>(undefined)
  const keep = (next?: Typed) => setTyped((latest.current = next))

  async function save(isForced = false) {
    const { current } = latest
    if (!current || current.html === current.seen.details.description) return
    latest.current = undefined // it is saved once
    const { resourceType: kind, id } = item
    // Only a description that somebody else has changed stands in the way.
    const isOthers = item.details.description !== current.seen.details.description
    if (isOthers && !isForced) {
      latest.current = current
      return setProblem(new Error('This item changed. Refresh and try again.'))
    }
    try {
      await updateLibraryItem({ kind, id, details: { description: current.html } })
      setProblem(undefined)
      setTyped(now => (now === current ? undefined : now))
    } catch (error) {
      latest.current ??= current
      setProblem(error)
    }
  }
  useSaveOnLeave(save)

  return (
    <div onBlur={({ currentTarget, relatedTarget }) => currentTarget.contains(relatedTarget) || void save()}>
      <NativeRichTextEditor
        label={t('Description')}
        placeholder={t('Say what this is about')}
        readOnly={item.rank < 3}
        value={typed?.html ?? item.details.description}
        sanitizer={sanitizeDocumentDescription}
        onChange={html => keep({ html, seen: latest.current?.seen ?? item })}
      />
      {!!problem && (
        <Notice tone="danger" onRetry={() => save(true)}>
          {localizeUiError(problem)}
        </Notice>
      )}
    </div>
  )
}

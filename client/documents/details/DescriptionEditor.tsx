import { useRef, useState } from 'react'
import { useRecord } from '#client/core/data/useRecord.ts'
import { updateLibraryItem } from '#client/documents/data.ts'
import { sanitizeDocumentDescription } from '#client/documents/details/sanitizeDocumentDescription.ts'
import { useText } from '#client/documents/shared/copy.ts'
import { NativeRichTextEditor } from '#client/ui/editors/NativeRichTextEditor.tsx'
import { useSaveOnLeave } from '#client/ui/editors/useSaveOnLeave.ts'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import type { DocumentNode } from '#common/documents/documentNode.ts'
import type { LibraryKind } from '#common/documents/functions.ts'

/** From this rank on people change what others have written. */
const EDITS = 3

interface Typed {
  html: string
  /** What stood there when the person began to type. */
  seen: string
}

/** Saves when the person leaves it. If somebody else was faster, what was typed stays, and can be saved on top of theirs. */
export default function DescriptionEditor({ item: { resourceType, id, rank } }: { item: DocumentNode }) {
  const { record, error, reload } = useRecord(resourceType, id)
  if (record)
    return <DescriptionField kind={resourceType} id={id} isClosed={rank < EDITS} value={record.description ?? ''} />
  return error ? <UnreadRecords error={error} reload={reload} /> : <Skeleton className="h-[80px]" />
}

interface DescriptionFieldProps {
  kind: LibraryKind
  id: string
  isClosed: boolean
  value: string
}

function DescriptionField({ kind, id, isClosed, value }: DescriptionFieldProps) {
  const t = useText()
  const [typed, setTyped] = useState<Typed>()
  const [problem, setProblem] = useState<unknown>()
  const latest = useRef<Typed>(undefined)
  const keep = (next?: Typed) => setTyped((latest.current = next))

  async function save(isForced = false) {
    const { current } = latest
    if (!current || current.html === current.seen) return
    latest.current = undefined // it is saved once
    // Only a description that somebody else has changed stands in the way.
    if (value !== current.seen && !isForced) {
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
        readOnly={isClosed}
        value={typed?.html ?? value}
        sanitizer={sanitizeDocumentDescription}
        onChange={html => keep({ html, seen: latest.current?.seen ?? value })}
      />
      <ErrorNotice error={problem} onRetry={() => save(true)} />
    </div>
  )
}

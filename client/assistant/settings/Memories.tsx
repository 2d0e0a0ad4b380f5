import { useState } from 'react'
import { useText } from '#client/assistant/settings/copy.ts'
import { MemoryEditor } from '#client/assistant/settings/MemoryEditor.tsx'
import { useRecords } from '#client/core/data/useRecords.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'

/** What the assistant has kept in mind of the person, once they ask for it. */
export function Memories() {
  const t = useText()
  const [isOpen, setIsOpen] = useState(false)
  const { records, isLoading, error, reload } = useRecords('AssistantMemory', isOpen ? {} : null, { isWhole: true })
  return (
    <>
      <Button
        type="button"
        variant="outline"
        className="self-start"
        aria-expanded={isOpen}
        onClick={() => (isOpen ? reload() : setIsOpen(true))}
      >
        {t('Review and edit memory')}
      </Button>
      {!!error && (
        <Notice tone="danger" onRetry={reload}>
          {t('Could not load memories.')}
        </Notice>
      )}
      {isLoading && !records.length && <WaitingRows className="h-row" />}
      {isOpen && !isLoading && !error && !records.length && <p>{t('No stored memories.')}</p>}
      {records.map(memory => (
        <MemoryEditor key={memory.id} memory={memory} />
      ))}
    </>
  )
}

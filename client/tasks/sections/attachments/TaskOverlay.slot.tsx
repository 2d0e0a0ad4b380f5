import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { collectDroppedFiles, hasDroppedFiles } from '#client/files/shared/chatFileTransfer.ts'
import { DropVeil } from '#client/files/shared/DropZone.tsx'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { useTaskFiles } from '#client/tasks/sections/attachments/useTaskFiles.ts'

/** Takes files that somebody drops anywhere on the open task, where nothing else in it wants them. */
export default function TaskFileDrop() {
  const { capabilities, showTab } = useTaskDetail()
  const { add } = useTaskFiles()
  const [isOver, setIsOver] = useState(false)
  const place = useRef<HTMLDivElement>(null)

  const follow = useEffectEvent((event: DragEvent) => {
    const isHere = event.target instanceof Node && !!place.current?.parentElement?.contains(event.target)
    const isWanted =
      isHere && !event.defaultPrevented && capabilities.canManageAttachments && hasDroppedFiles(event.dataTransfer)
    setIsOver(isWanted && event.type === 'dragover')
    if (!isWanted || event.type === 'dragleave') return
    event.preventDefault()
    if (event.type !== 'drop') return
    showTab('overview')
    void add(collectDroppedFiles(event.dataTransfer!))
  })
  useEffect(() => {
    // On the document, so that the fields and composers within the task come first.
    const names = ['dragover', 'dragleave', 'drop'] as const
    for (const name of names) document.addEventListener(name, follow)
    return () => names.forEach(name => document.removeEventListener(name, follow))
  }, [])

  return <div ref={place}>{isOver && <DropVeil />}</div>
}

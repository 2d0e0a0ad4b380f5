import './Files.css'
import { type ComponentProps, type DragEvent, useState } from 'react'
import { collectDroppedFiles, hasDroppedFiles } from '#client/files/shared/chatFileTransfer.ts'
import { useText } from '#client/files/shared/copy.ts'
import { RiridaUpload } from '#client/ui/icons/RiridaUpload.ts'
import { classNames } from '#client/ui/kit/classNames.ts'

interface DropZoneProps extends ComponentProps<'div'> {
  as?: 'div' | 'main' | 'section' | 'aside'
  /** Gets the promise of the files, since folders are packed first. Without it nothing can be dropped here. */
  onFiles?: (files: Promise<File[]>) => unknown
  /** Takes the folders as they are. */
  onFolder?: (folder: FileSystemDirectoryEntry) => unknown
}

/** Whatever lies in it takes files that somebody drops there, and says so while they drag. */
export function DropZone({ as: Element = 'div', onFiles, onFolder, className, children, ...props }: DropZoneProps) {
  const [isOver, setIsOver] = useState(false)

  function follow(event: DragEvent) {
    if (!onFiles || !hasDroppedFiles(event.dataTransfer)) return
    event.preventDefault()
    event.stopPropagation() // the innermost place gets them
    event.dataTransfer.dropEffect = 'copy'
    setIsOver(true)
  }
  function leave({ currentTarget, relatedTarget }: DragEvent) {
    if (!(relatedTarget instanceof Node && currentTarget.contains(relatedTarget))) setIsOver(false)
  }
  function drop(event: DragEvent) {
    setIsOver(false)
    if (!onFiles || !hasDroppedFiles(event.dataTransfer)) return
    event.preventDefault()
    event.stopPropagation()
    onFiles(collectDroppedFiles(event.dataTransfer, { onFolder }))
  }

  return (
    <Element
      className={classNames('drop-zone', className)}
      onDragEnter={follow}
      onDragOver={follow}
      onDragLeave={leave}
      onDrop={drop}
      {...props}
    >
      {children}
      {isOver && <DropVeil />}
    </Element>
  )
}

/** Lies over a place that takes the files which somebody drags above it. */
export function DropVeil() {
  const t = useText()
  return (
    <div className="drop-zone-veil">
      <RiridaUpload size={20} />
      {t('Drop files here')}
    </div>
  )
}

import { type ReactNode, useEffect, useEffectEvent } from 'react'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useText } from '#client/documents/boards/copy.ts'
import type { BoardEditor } from '#client/documents/boards/useBoardEditor.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { useLeaveQuestion } from '#client/ui/feedback/useLeaveQuestion.ts'
import { RiridaSave } from '#client/ui/icons/RiridaSave.ts'
import { RiridaUndo } from '#client/ui/icons/RiridaUndo.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import type { CanvasType } from '#common/documents/boards/boardContent.ts'

const words = {
  WHITEBOARD: {
    saved: 'Whiteboard saved',
    failed: 'Could not save whiteboard',
    advice: 'Refresh the board, then try saving again.',
  },
  MINDMAP: {
    saved: 'Mind map saved',
    failed: 'Could not save mind map',
    advice: 'Refresh the canvas, then try saving again.',
  },
} as const

interface BoardBarProps {
  type: CanvasType
  editor: BoardEditor
  onSaved: () => void
  /** What can be put on the board. */
  children: ReactNode
}

/** Above a board: its tools, and what becomes of the changes. */
export function BoardBar({ type, editor, onSaved, children }: BoardBarProps) {
  const t = useText()
  const { saved, failed, advice } = words[type]
  const { mayEdit, isClosed, isSaving, isUnsaved, isBehind, canUndo } = editor
  useLeaveQuestion(editor.isOnlyHere)

  async function save() {
    if (isSaving || !mayEdit) return
    try {
      if (await editor.save()) {
        toast({ title: t(saved) })
        onSaved()
      } else toast({ variant: 'destructive', title: t('Version conflict detected'), description: t(advice) })
    } catch (error) {
      toast({ variant: 'destructive', title: t(failed), description: localizeUiError(error) })
    }
  }

  const followKeys = useEffectEvent((event: KeyboardEvent) => {
    if (!(event.ctrlKey || event.metaKey) || event.altKey || event.defaultPrevented) return
    const isWriting = event.target instanceof HTMLElement && event.target.matches('input, textarea')
    if (event.code === 'KeyS') void save()
    else if (event.code === 'KeyZ' && !event.shiftKey && !isWriting && mayEdit) editor.undo()
    else return
    event.preventDefault()
  })
  useEffect(() => {
    const follow = (event: KeyboardEvent) => followKeys(event)
    window.addEventListener('keydown', follow)
    return () => window.removeEventListener('keydown', follow)
  }, [])

  return (
    <>
      <div className="board-bar">
        {children}
        <span className="board-bar-end">
          {isUnsaved && <output className="type-caption text-muted">{t('Kept on this device')}</output>}
          {mayEdit && (
            <>
              <RiridaIconButton label={t('Undo')} disabled={!canUndo} onClick={() => editor.undo()}>
                <RiridaUndo size={16} />
              </RiridaIconButton>
              <Button type="button" disabled={isSaving} onClick={() => void save()}>
                <RiridaSave size={16} />
                {isSaving ? t('Saving...') : t('Save')}
              </Button>
            </>
          )}
        </span>
      </div>
      {isClosed && (
        <Notice tone="danger" className="board-notice">
          {t('You can no longer change this board. What you have changed stays on this device.')}
        </Notice>
      )}
      {isBehind && mayEdit && (
        <Notice
          className="board-notice"
          action={
            <Button variant="link" onClick={() => editor.refresh()}>
              {t('Refresh')}
            </Button>
          }
        >
          {t('Somebody has saved this board since you began to change it. Refresh it: what you have changed stays.')}
        </Notice>
      )}
    </>
  )
}

import { useRef, useState } from 'react'
import { draftKey, readDraft, writeDraft } from '#client/core/device/drafts.ts'
import { deviceStorage } from '#client/core/session/deviceStorage.ts'
import { applyBoardChanges, type BoardChanges, findBoardChanges } from '#client/documents/boards/boardChanges.ts'
import { updateCanvasContent } from '#client/documents/boards/data.ts'
import { useOwnLevel } from '#client/sharing/shared/useOwnLevel.ts'
import { allows } from '#common/access/reach.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { BoardContent } from '#common/documents/boards/records.ts'

type Stored = Pick<RecordOf<'Canvas'>, 'version' | 'content_json'>

interface Edited {
  /** What the changes are based on. */
  from: Stored
  content: BoardContent
  /** How it was before each change, the latest last. */
  past: BoardContent[]
  /** What the latest change was about: many in a row about the same are taken back together. */
  about?: string
}

const MOST_STEPS = 100

function readUnsaved(key: string, from: Stored): Edited | undefined {
  try {
    const changes = JSON.parse(readDraft(key)) as BoardChanges
    return { from, content: applyBoardChanges(from.content_json, changes), past: [] }
  } catch {
    return undefined // there is none
  }
}

/**
 * The content of a board while somebody works on it. What they change waits on the device until it is saved, and until then
 * nothing comes in from outside; `refresh` lets in what others have saved, and puts the changes on top.
 */
export function useBoardEditor(board: RecordOf<'Canvas'>) {
  const key = draftKey('board', board.id)
  /** What the server has answered, until the record has come after. */
  const [answered, setAnswered] = useState<Stored>(board)
  const latest = answered.version > board.version ? answered : board
  const [edited, setEdited] = useState(() => readUnsaved(key, board))
  /** The same at once: two changes can come before anything is drawn again. */
  const current = useRef(edited)
  const [isSaving, setIsSaving] = useState(false)
  const level = useOwnLevel({ kind: 'Canvas', id: board.id })
  const mayEdit = allows(level, 'EDIT')

  function keep(next: Edited | undefined) {
    const changes = next && findBoardChanges(next.from.content_json, next.content)
    writeDraft(key, changes ? JSON.stringify(changes) : '')
    current.current = changes && next
    setEdited(current.current)
  }

  return {
    content: edited?.content ?? latest.content_json,
    mayEdit,
    /** Others have taken it out of their hands while something waited to be saved. */
    isClosed: !!edited && !!level && !mayEdit,
    isSaving,
    isUnsaved: !!edited,
    /** The device could not take it: it goes when the page closes. */
    isOnlyHere: !!edited && deviceStorage.isUnstored(key),
    /** Somebody has saved the board since the person began to change it. */
    isBehind: !!edited && edited.from.version < latest.version,
    canUndo: !!edited?.past.length,
    /** `about` joins changes that follow each other, such as the letters of one note. */
    change(work: (content: BoardContent) => BoardContent, about = '') {
      const {
        from,
        content,
        past,
        about: before,
      } = current.current ?? { from: latest, content: latest.content_json, past: [] }
      const isSameStep = !!about && about === before
      keep({ from, content: work(content), about, past: isSameStep ? past : [...past, content].slice(-MOST_STEPS) })
    },
    undo() {
      const { past = [], ...now } = current.current ?? {}
      if (past.length) keep({ ...(now as Edited), content: past.at(-1)!, past: past.slice(0, -1), about: '' })
    },
    refresh() {
      const changes = edited && findBoardChanges(edited.from.content_json, edited.content)
      if (changes) keep({ from: latest, content: applyBoardChanges(latest.content_json, changes), past: [] })
    },
    /** Answers whether it was stored. It was not if somebody has saved another one meanwhile. */
    async save() {
      const { from, content } = current.current ?? { from: latest, content: latest.content_json }
      setIsSaving(true)
      try {
        const { ok, canvas } = await updateCanvasContent({
          workspace_id: board.workspace_id ?? undefined,
          canvas_id: board.id,
          base_version: from.version,
          content_json: content,
        })
        setAnswered(canvas)
        // Only what was sent is saved: the person may have gone on.
        if (ok && current.current)
          keep({ ...current.current, from: { version: canvas.version, content_json: content }, past: [] })
        return ok
      } finally {
        setIsSaving(false)
      }
    },
  }
}
export type BoardEditor = ReturnType<typeof useBoardEditor>

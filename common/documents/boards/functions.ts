import { change } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { BoardContent } from '#common/documents/boards/records.ts'

type Board = RecordOf<'Canvas'>

export const createCanvas = change<
  (input: Pick<Board, 'scope_type' | 'scope_id' | 'type' | 'title' | 'is_private'> & { workspace_id?: string }) => {
    canvas: Board
  }
>()

/**
 * Stores the whole content of a board. If somebody has saved another one since `base_version`, nothing is stored: `ok` is false,
 * and `canvas` is the board as it is by now.
 */
export const updateCanvasContent = change<
  (input: { workspace_id?: string; canvas_id: string; base_version: number; content_json: BoardContent }) => {
    ok: boolean
    canvas: Board
  }
>({ cooldownMs: 0 })

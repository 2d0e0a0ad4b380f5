import { useMemo } from 'react'
import type { Library } from '#client/clips/library/useLibrary.ts'
import { useRecordsIn } from '#client/core/data/useRecordsIn.ts'
import { useSettled } from '#client/ui/command/useSettled.ts'
import { mentions } from '#common/core/words.ts'

const nowhere: string[] = []

/** The clips whose name has these words, or in which somebody says them. */
export function useFoundClips(typed: string, { clips, workspaces }: Pick<Library, 'clips' | 'workspaces'>) {
  const text = useSettled(typed.trim())
  const ids = useMemo(() => (text ? workspaces.map(({ id }) => id) : nowhere), [text, workspaces])
  const { records } = useRecordsIn('ScreenClipTranscript', { text, projection: 'found', limit: 500 }, ids)
  return useMemo(() => {
    if (!typed.trim()) return clips
    const said = new Set(text ? records.map(({ clip_id }) => clip_id) : [])
    return clips.filter(({ id, name }) => mentions([name], typed) || said.has(id))
  }, [clips, records, text, typed])
}

import { SILENCE } from '#client/voice/createVoiceNoteRecorder.ts'

const [FEWEST, MOST] = [36, 360]
const BAR_PX = 4

/** How many bars fit into a line of this width. */
export const countLevelBars = (width: number) => Math.min(MOST, Math.max(FEWEST, Math.floor(width / BAR_PX)))

/** The levels drawn with more or fewer bars than there are. */
export function resampleVoiceLevels(levels: readonly number[], count: number) {
  const levelAt = (at: number) => Math.max(SILENCE, levels[at] || 0)
  return Array.from({ length: count }, (_, bar) => {
    const at = count > 1 ? (bar / (count - 1)) * Math.max(0, levels.length - 1) : 0
    const before = levelAt(Math.floor(at))
    return Math.min(1, before + (levelAt(Math.ceil(at)) - before) * (at % 1))
  })
}

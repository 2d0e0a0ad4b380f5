import { textIn as clipTextIn } from '#client/clips/copy.ts'
import { saveRecordedClip } from '#client/clips/data.ts'
import { textIn } from '#client/clips/recorder/copy.ts'
import { HAS_UNSAVED_CLIPS } from '#client/clips/recorder/deviceKeys.ts'
import { addMissingPicture } from '#client/clips/shared/addMissingPicture.ts'
import { createPublicClipLink } from '#client/clips/shared/data.ts'
import type { ReturnContext } from '#client/clips/shared/recordClip.ts'
import { bytesOf, createRecordings } from '#client/core/media/createRecordings.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { navigateToAppLink } from '#client/core/navigation/deepLinks.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { ToastAction } from '#client/ui/feedback/ToastAction.tsx'
import { writeClipboardText } from '#client/ui/text/writeClipboardText.ts'
import type { RecordingChoices } from '#common/clips/records.ts'
import type { RecordOf } from '#common/core/records.ts'

export interface ClipFacts {
  /** The same for each take, until one is kept. */
  clipId: string
  name: string
  workspaceId: string
  isPrivate: boolean
  choices: RecordingChoices
}

/** Who waits for which clip, as long as this page is open. */
const waiting = new Map<string, ReturnContext>()
export const returnClipTo = (clipId: string, context: ReturnContext) => void waiting.set(clipId, context)

/** What is recorded here, and what waits on this device to become a clip. */
export const clipRecordings = createRecordings<ClipFacts>({
  name: 'ririda-clip',
  mark: HAS_UNSAVED_CLIPS,
  purpose: 'clip',
  async finish(recording, durationMs) {
    const { id: take, facts } = recording
    const { clipId: id, workspaceId: workspace_id, isPrivate: is_private, name, choices } = facts!
    const size = bytesOf(recording)
    const wanted = { take, id, workspace_id, is_private, name, choices, size, duration_ms: Math.round(durationMs) }
    const { received, clip } = await saveRecordedClip(wanted)
    if (clip) {
      addMissingPicture(clip)
      await handBack(clip)
    }
    return { received, isSaved: !!clip }
  },
})

const copyLink = ({ id }: RecordOf<'ScreenClip'>) =>
  attempt(() => writeClipboardText(createPublicClipLink('clip', id)), {
    failed: clipTextIn()('The link could not be created.'),
    done: {
      title: clipTextIn()('Link copied'),
      description: clipTextIn()('Whoever has it can watch, without signing in.'),
    },
  })

/** Gives a clip to whoever has asked for it, and says where it is. */
export async function handBack(clip: RecordOf<'ScreenClip'>) {
  const t = textIn()
  const context = waiting.get(clip.id)
  waiting.delete(clip.id)
  try {
    await context?.take(clip)
    if (context) return void toast({ title: t('The clip is attached'), description: clip.name })
  } catch (error) {
    console.error('Failed to return the recorded clip to its originating composer', error)
    const description = localizeUiError(error)
    toast({
      variant: 'destructive',
      title: t('The clip could not be attached. You find it among your clips.'),
      description,
    })
    return
  }
  const open = () => navigateToAppLink(createPageUrl('Clips', { clip: clip.id }))
  toast({
    title: t('The clip is ready'),
    description: clip.name,
    action: (
      <>
        <ToastAction onClick={() => void copyLink(clip)}>{clipTextIn()('Copy link')}</ToastAction>
        <ToastAction onClick={open}>{t('Open')}</ToastAction>
      </>
    ),
  })
}

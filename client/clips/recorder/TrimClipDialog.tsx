import '#client/clips/recorder/recorder.css'
import { UrlSource } from 'mediabunny'
import { useEffect, useRef, useState } from 'react'
import { addClip } from '#client/clips/data.ts'
import { useText } from '#client/clips/recorder/copy.ts'
import { trimClipVideo } from '#client/clips/recorder/trimClipVideo.ts'
import { addMissingPicture } from '#client/clips/shared/addMissingPicture.ts'
import { resolveMediaTicketUrl } from '#client/core/files/mediaTickets.ts'
import { uploadFile } from '#client/core/files/uploads.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { Range } from '#client/ui/kit/Range.tsx'
import { formatClipTime } from '#common/clips/formatClipTime.ts'
import type { RecordOf } from '#common/core/records.ts'

interface TrimClipDialogProps {
  clip: RecordOf<'ScreenClip'>
  onClose: () => void
}

/** People choose where the new clip begins and ends. The picture shows what they have just moved. */
export default function TrimClipDialog({ clip, onClose }: TrimClipDialogProps) {
  const t = useText()
  const { file_url = '', workspace_id } = clip
  const video = useRef<HTMLVideoElement>(null)
  const [length, setLength] = useState(clip.duration_ms / 1000)
  const [range, setRange] = useState<readonly [number, number]>([0, length])
  const [start, end] = range
  const workspaceId = workspace_id!

  useEffect(() => {
    const waiting = new AbortController()
    resolveMediaTicketUrl(file_url!, waiting.signal, false, workspaceId).then(
      address => video.current && (video.current.src = address),
      () => {}, // saving says why
    )
    return () => waiting.abort()
  }, [file_url, workspaceId])

  function move(next: readonly [number, number], shown: number) {
    setRange(next)
    if (video.current) video.current.currentTime = shown
  }
  async function save() {
    const address = await resolveMediaTicketUrl(file_url!, undefined, false, workspaceId)
    const { film, seconds } = await trimClipVideo(new UrlSource(address), start, end)
    const name = t('{0} (trimmed)', clip.name).slice(0, 300)
    const file = new File([film], `${name}.${film.type.slice('video/'.length)}`, { type: film.type })
    const { storage_key } = await uploadFile({ file, purpose: 'clip', workspaceId })
    const { clip: shorter } = await addClip({
      workspace_id: workspaceId,
      id: crypto.randomUUID(),
      name,
      duration_ms: Math.round(seconds * 1000),
      file_url: `/api/uploads/platform/${storage_key}`,
      is_private: clip.is_private,
      folder_id: clip.folder_id,
    })
    toast({ title: t('The clip is ready'), description: name })
    addMissingPicture(shorter)
  }

  return (
    <FormDialog
      title={t('Trim clip')}
      description={t('The result is a clip of its own. Nothing from outside the range stays in it.')}
      saveLabel={t('Save as a new clip')}
      canSave={end - start >= 1 && end - start < length}
      save={save}
      onClose={onClose}
    >
      <video
        ref={video}
        controls
        muted
        playsInline
        className="trimmed-clip"
        onLoadedMetadata={({ currentTarget: { duration } }) => {
          if (!Number.isFinite(duration) || duration === length) return
          setLength(duration)
          setRange(([from, to]) => [from, to === length ? duration : Math.min(to, duration)])
        }}
      />
      <Moment
        label={t('Begins at')}
        seconds={start}
        most={length}
        onChange={at => move([Math.min(at, end), end], Math.min(at, end))}
      />
      <Moment
        label={t('Ends at')}
        seconds={end}
        most={length}
        onChange={at => move([start, Math.max(at, start)], Math.max(at, start))}
      />
    </FormDialog>
  )
}

interface MomentProps {
  label: string
  seconds: number
  most: number
  onChange: (seconds: number) => void
}

function Moment({ label, seconds, most, onChange }: MomentProps) {
  const { language } = useLanguage()
  return (
    <div className="trimmed-range">
      <span>{label}</span>
      <Range aria-label={label} value={seconds} max={most} step={0.1} onChange={onChange} />
      <b className="tabular-nums">{formatClipTime(seconds * 1000, language)}</b>
    </div>
  )
}

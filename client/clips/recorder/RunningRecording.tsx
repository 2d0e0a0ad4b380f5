import { useEffect, useRef, useState } from 'react'
import { useText } from '#client/clips/recorder/copy.ts'
import { pauseScreenRecording, type RecorderState, stopScreenRecording } from '#client/clips/recorder/recorder.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'
import { RiridaPause } from '#client/ui/icons/RiridaPause.ts'
import { RiridaPlay } from '#client/ui/icons/RiridaPlay.ts'
import { RiridaStop } from '#client/ui/icons/RiridaStop.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import { RiridaUndo } from '#client/ui/icons/RiridaUndo.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { formatClipTime } from '#common/clips/formatClipTime.ts'

interface RunningRecordingProps {
  run: NonNullable<RecorderState['run']>
  phase: RecorderState['phase']
}

/** What runs, how long, and the one way to end it. The rest comes with the pointer. */
export function RunningRecording({ run, phase }: RunningRecordingProps) {
  const t = useText()
  const { confirm } = useAppDialogs()
  const { source } = run.facts.choices
  const workspace = useShellContext()?.workspaces.find(({ id }) => id === run.facts.workspaceId)?.name ?? ''
  const isPaused = phase === 'paused'
  const isStopping = phase === 'stopping'
  const texts = {
    tab: t('One tab, for {0}', workspace),
    window: t('One window, for {0}', workspace),
    screen: t('The whole screen, for {0}', workspace),
  }
  async function giveUp(intent: 'restart' | 'discard') {
    const isSure = await confirm({
      title: intent === 'restart' ? t('Start again?') : t('Discard the recording?'),
      description: t('What you have recorded until now is deleted.'),
      confirmLabel: intent === 'restart' ? t('Start again') : t('Discard'),
      tone: 'danger',
    })
    if (isSure) await stopScreenRecording(intent)
  }
  return (
    <div className="clip-recorder-bar" data-paused={isPaused || undefined}>
      {run.capture.camera && <Face stream={run.capture.camera} />}
      <div className="clip-recorder-now">
        {phase === 'starting' ? <output>{t('Starting…')}</output> : <Elapsed read={run.recording.elapsedMs} />}
        {run.capture.readLevel && <Level read={run.capture.readLevel} />}
        <small className="truncate">{isPaused ? t('Paused') : texts[source]}</small>
      </div>
      <span className="clip-recorder-more">
        <RiridaIconButton label={t('Start again')} disabled={isStopping} onClick={() => void giveUp('restart')}>
          <RiridaUndo size={16} />
        </RiridaIconButton>
        <RiridaIconButton label={t('Discard')} disabled={isStopping} onClick={() => void giveUp('discard')}>
          <RiridaTrash size={16} />
        </RiridaIconButton>
      </span>
      <RiridaIconButton
        label={isPaused ? t('Go on') : t('Pause')}
        disabled={isStopping || phase === 'starting'}
        onClick={pauseScreenRecording}
      >
        {isPaused ? <RiridaPlay size={16} /> : <RiridaPause size={16} />}
      </RiridaIconButton>
      <Button disabled={isStopping} onClick={() => void stopScreenRecording('save')}>
        <RiridaStop size={14} />
        {t('Stop')}
      </Button>
    </div>
  )
}

function Elapsed({ read }: { read: () => number }) {
  const { language } = useLanguage()
  const [elapsed, setElapsed] = useState(read)
  useEffect(() => {
    const timer = setInterval(() => setElapsed(read()), 250)
    return () => clearInterval(timer)
  }, [read])
  return <b className="tabular-nums">{formatClipTime(elapsed, language)}</b>
}

function Face({ stream }: { stream: MediaStream }) {
  const video = useRef<HTMLVideoElement>(null)
  useEffect(() => {
    if (video.current) video.current.srcObject = stream
  }, [stream])
  return <video ref={video} muted autoPlay playsInline aria-hidden />
}

/** Shows that the microphone hears something, before somebody has talked for ten minutes to nobody. */
function Level({ read }: { read: () => number }) {
  const bars = useRef<HTMLSpanElement>(null)
  useEffect(() => {
    const timer = setInterval(() => bars.current?.style.setProperty('--level', read().toFixed(2)), 100)
    return () => clearInterval(timer)
  }, [read])
  return (
    <span ref={bars} className="clip-recorder-level" aria-hidden>
      <i />
      <i />
      <i />
      <i />
    </span>
  )
}

import { useEffect, useState } from 'react'
import { useText } from '#client/calls/lobby/copy.ts'
import { DeviceCheck, useDeviceCheck } from '#client/calls/lobby/DeviceCheck.tsx'
import { type NetworkInformation, readNetwork } from '#client/calls/lobby/readNetwork.ts'
import { useCurrentCall } from '#client/calls/shared/currentCall.ts'
import { type CallStart, enterCall, startCall } from '#client/calls/shared/startCall.ts'
import { useLeavingQuestion } from '#client/calls/shared/useLeavingQuestion.ts'
import { RiridaSignal } from '#client/ui/icons/RiridaSignal.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Dialog, DialogContent, DialogFooter, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'

interface CallLobbyProps extends CallStart {
  /** Why they are not in yet. */
  problem?: unknown
  onClose: () => void
}

/** Before a call into which people come by themselves: what the others will see and hear of somebody. */
export default function CallLobby({ onClose, problem, ...start }: CallLobbyProps) {
  const t = useText()
  const { label, isVideo } = start
  const current = useCurrentCall()
  const check = useDeviceCheck({ microphone: start.sending?.microphone ?? true, camera: isVideo })
  const mayLeave = useLeavingQuestion()
  async function join() {
    const { sending } = check
    // Which call they leave here stands above the button.
    if (!current && !(await mayLeave(start.scopeId))) return
    onClose()
    // Whoever shows themselves wants to see the others too.
    const isSmall = start.isSmall && !sending.camera
    const onFailed = (problem: unknown) => void enterCall({ ...start, sending, isVideo: sending.camera }, problem)
    void startCall({ ...start, isVideo: isVideo || sending.camera, sending, isSmall, onFailed })
  }
  return (
    <Dialog open onOpenChange={isOpen => isOpen || onClose()}>
      <DialogContent className="call-lobby" aria-describedby={undefined}>
        <DialogHeader>
          <DialogTitle>
            <bdi>{label}</bdi>
          </DialogTitle>
        </DialogHeader>
        <DeviceCheck {...check} />
        {start.sending?.microphone === false && !problem && <p className="text-muted">{t('Everybody begins muted')}</p>}
        <ErrorNotice error={problem} />
        {current && <Notice tone="info">{t('You leave the call with {0} when you join.', current.label)}</Notice>}
        <DialogFooter>
          <NetworkMeter />
          <Button variant="ghost" onClick={onClose}>
            {t('Cancel')}
          </Button>
          {/* oxlint-disable-next-line jsx-a11y/no-autofocus -- whoever has called by keyboard goes on with Enter */}
          <Button autoFocus onClick={() => void join()}>
            {t('Join call')}
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}

/** What the browser knows of the line. */
function NetworkMeter() {
  const t = useText()
  const { connection } = navigator as { connection?: NetworkInformation & EventTarget }
  const [network, setNetwork] = useState(() => readNetwork(connection))
  useEffect(() => {
    const look = () => setNetwork(readNetwork(connection))
    connection?.addEventListener('change', look)
    return () => connection?.removeEventListener('change', look)
  }, [connection])
  const label = {
    good: t('Good connection'),
    fair: t('Fair connection'),
    poor: t('Poor connection'),
    unknown: t('Connection quality unknown'),
  }[network.quality]
  return (
    <output className="call-network" data-quality={network.quality}>
      <RiridaSignal size={16} />
      {label}
      {network.details && <small dir="ltr">{network.details}</small>}
    </output>
  )
}

import { useEffect, useState } from 'react'
import { useText } from '#client/calls/lobby/copy.ts'
import { DeviceCheck, useDeviceCheck } from '#client/calls/lobby/DeviceCheck.tsx'
import { type NetworkInformation, readNetwork } from '#client/calls/lobby/readNetwork.ts'
import { startCall } from '#client/calls/shared/startCall.ts'
import { RiridaSignal } from '#client/ui/icons/RiridaSignal.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Dialog, DialogContent, DialogFooter, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'

interface CallLobbyProps {
  channelId: string
  label: string
  onClose: () => void
}

/** Before the call of a room: what the others will see and hear of somebody. */
export default function CallLobby({ channelId, label, onClose }: CallLobbyProps) {
  const t = useText()
  const check = useDeviceCheck({ microphone: true, camera: false })
  function join() {
    const { sending } = check
    onClose()
    void startCall({
      scopeType: 'CHAT_CHANNEL',
      scopeId: channelId,
      label,
      isVideo: sending.camera,
      invitees: [],
      sending,
    })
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
        <DialogFooter>
          <NetworkMeter />
          <Button onClick={join}>{t('Join call')}</Button>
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

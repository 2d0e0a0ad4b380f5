import { useState, useSyncExternalStore } from 'react'
import { useText } from '#client/calls/lobby/copy.ts'
import { usePreview } from '#client/calls/lobby/usePreview.ts'
import * as chosen from '#client/calls/media/chosenDevices.ts'
import { MediaPicture } from '#client/calls/shared/MediaTrack.tsx'
import type { Sending } from '#client/calls/shared/startCall.ts'
import { RiridaCamera } from '#client/ui/icons/RiridaCamera.ts'
import { RiridaMicOff } from '#client/ui/icons/RiridaMicOff.ts'
import { RiridaVideoOff } from '#client/ui/icons/RiridaVideoOff.ts'
import { RiridaVoice } from '#client/ui/icons/RiridaVoice.ts'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import '#client/calls/lobby/MeetingPrejoin.css'

/** With what somebody wants to begin a call, tried out before. */
export function useDeviceCheck(first: { microphone: boolean; camera: boolean }) {
  const [microphone, setMicrophone] = useState({ isOn: first.microphone, device: '' })
  const [camera, setCamera] = useState({ isOn: first.camera, device: '' })
  const preview = usePreview({ microphone, camera })
  const sending: Required<Sending> = {
    microphone: microphone.isOn && !preview.microphone.problem,
    camera: camera.isOn && !preview.camera.problem,
  }
  return { microphone, setMicrophone, camera, setCamera, preview, sending }
}

/** Lets somebody see and hear to it that the others will see and hear them. */
export function DeviceCheck(props: ReturnType<typeof useDeviceCheck>) {
  const { microphone, setMicrophone, camera, setCamera, preview, sending } = props
  const t = useText()
  const output = useSyncExternalStore(chosen.speaker.subscribe, chosen.speaker.get)
  const deviceOf = (kind: 'microphone' | 'camera') => preview[kind].track?.getSettings().deviceId

  const troubles = {
    refused: t('Your browser does not let this page use it. Allow it beside the address, or join without.'),
    late: t('It does not answer. Choose it anew or another one, or join without.'),
    failed: t('It does not work. Choose another one, or join without.'),
  }
  const lists = [
    {
      kind: 'audioinput',
      label: t('Microphone'),
      value: deviceOf('microphone') ?? microphone.device,
      choose: (device: string) => {
        chosen.microphone.set(device)
        setMicrophone({ isOn: true, device })
      },
    },
    {
      kind: 'videoinput',
      label: t('Camera'),
      value: deviceOf('camera') ?? camera.device,
      choose: (device: string) => {
        chosen.camera.set(device)
        setCamera({ isOn: true, device })
      },
    },
    {
      kind: 'audiooutput',
      label: t('Speaker'),
      value: output,
      choose: chosen.speaker.set,
    },
  ] as const
  return (
    <div className="prejoin-devices">
      <div className="prejoin-picture dark" data-heard={preview.isHeard}>
        {preview.camera.track ? (
          <MediaPicture track={preview.camera.track} isMirrored />
        ) : (
          <p>{camera.isOn && !preview.camera.problem ? t('Starting the camera…') : t('Camera is off')}</p>
        )}
        <div role="toolbar" aria-label={t('Microphone and camera')}>
          <RiridaIconButton
            label={sending.microphone ? t('Turn microphone off') : t('Turn microphone on')}
            data-on={sending.microphone}
            onClick={() => setMicrophone({ ...microphone, isOn: !sending.microphone })}
          >
            {sending.microphone ? <RiridaVoice size={20} /> : <RiridaMicOff size={20} />}
          </RiridaIconButton>
          <RiridaIconButton
            label={sending.camera ? t('Turn camera off') : t('Turn camera on')}
            data-on={sending.camera}
            onClick={() => setCamera({ ...camera, isOn: !sending.camera })}
          >
            {sending.camera ? <RiridaCamera size={20} /> : <RiridaVideoOff size={20} />}
          </RiridaIconButton>
        </div>
      </div>
      {(['microphone', 'camera'] as const).map(kind => {
        const { problem } = preview[kind]
        return (
          problem && (
            <Notice key={kind}>
              <strong>{kind === 'camera' ? t('Camera') : t('Microphone')}</strong> {troubles[problem]}
            </Notice>
          )
        )
      })}
      <div className="prejoin-choices">
        {lists.map(
          ({ kind, label, value, choose }) =>
            preview.devices[kind].length > 1 && (
              <ChoiceField
                key={kind}
                label={label}
                value={value || preview.devices[kind][0]!.deviceId}
                onChange={choose}
                options={preview.devices[kind].map(device => [device.deviceId, device.label || label])}
              />
            ),
        )}
      </div>
    </div>
  )
}

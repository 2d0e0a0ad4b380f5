import { useEffect, useState } from 'react'
import { useText } from '#client/account/notifications/copy.ts'
import { workspace } from '#client/core/data/workspaces.ts'
import { nativeCallsAvailable } from '#client/core/native/nativeCalls.ts'
import { registerNativeCallDevice } from '#client/core/native/registerNativeCalls.ts'
import { type DevicePermission, requireShellPlugin } from '#client/core/native/shell.ts'
import { syncSiriCallingNames } from '#client/core/native/voiceCalls.ts'
import { getDeviceId } from '#client/core/notifications/deviceId.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaPhoneCall } from '#client/ui/icons/RiridaPhoneCall.ts'
import { RiridaVoice } from '#client/ui/icons/RiridaVoice.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { SettingsPanel } from '#client/ui/settings/SettingsPanel.tsx'
import { SettingsRow } from '#client/ui/settings/SettingsRow.tsx'

/** Has calls ring on a phone, and lets Siri make them. */
export const DeviceCalls = () => nativeCallsAvailable() && <PhoneCalls />

function PhoneCalls() {
  const t = useText()
  const { language } = useLanguage()
  const { user } = useAuth()
  const [calls] = useState(() => requireShellPlugin('RiridaCalls'))
  const [microphone, setMicrophone] = useState<DevicePermission>()
  const [siri, setSiri] = useState<DevicePermission>()
  const [busy, setBusy] = useState<'calls' | 'siri'>()

  useEffect(() => {
    let isHere = true
    // What the phone does not say is asked for with the buttons.
    calls.microphonePermission().then(
      answer => isHere && setMicrophone(answer.microphone),
      () => {},
    )
    calls.siriPermission?.().then(
      answer => isHere && setSiri(answer.siri),
      () => {},
    )
    return () => void (isHere = false)
  }, [calls])

  async function enableCalls() {
    await calls.requestMicrophonePermission()
    const answer = await calls.microphonePermission()
    setMicrophone(answer.microphone)
    if (answer.microphone !== 'granted') throw new Error(t('Enable Ririda microphone access in device Settings.'))
    if (!(await registerNativeCallDevice(getDeviceId(), language))?.enabled)
      throw new Error(t('Incoming calls are not ready on this device yet. Try again.'))
  }

  async function allowSiri() {
    const id = getActiveWorkspaceId()
    await calls.requestSiriPermission!()
    const answer = await calls.siriPermission!()
    setSiri(answer.siri)
    if (answer.siri === 'granted' && id && user)
      await syncSiriCallingNames(id, user.email, async () => (await workspace.getMemberDirectory(id)).members)
  }

  async function run(what: 'calls' | 'siri', outcome: Promise<boolean>) {
    setBusy(what)
    await outcome
    setBusy(undefined)
  }
  const stateOf = (permission: DevicePermission | undefined) =>
    permission && permission !== 'prompt' ? (permission === 'granted' ? t('Allowed') : t('Blocked')) : undefined

  return (
    <SettingsPanel
      icon={RiridaPhoneCall}
      title={t('Calls on this device')}
      description={t('Calls ring here as any other call does, also while Ririda is closed.')}
    >
      <SettingsRow
        icon={RiridaPhoneCall}
        title={t('Microphone')}
        status={stateOf(microphone)}
        needsAttention={microphone === 'denied'}
        actions={
          <Button
            variant="outline"
            size="sm"
            busy={busy === 'calls'}
            onClick={() =>
              void run(
                'calls',
                attempt(enableCalls, {
                  failed: t('Could not enable calling.'),
                  done: t('Calling enabled on this device.'),
                }),
              )
            }
          >
            {t('Enable calling')}
          </Button>
        }
      />
      {calls.requestSiriPermission && (
        <SettingsRow
          icon={RiridaVoice}
          title={t('Siri')}
          status={stateOf(siri)}
          needsAttention={siri === 'denied'}
          actions={
            siri !== 'granted' && (
              <Button
                variant="outline"
                size="sm"
                busy={busy === 'siri'}
                onClick={() => void run('siri', attempt(allowSiri, { failed: t('Could not request Siri access.') }))}
              >
                {t('Allow Siri')}
              </Button>
            )
          }
        >
          {t('Call colleagues by saying their name.')}
        </SettingsRow>
      )}
    </SettingsPanel>
  )
}

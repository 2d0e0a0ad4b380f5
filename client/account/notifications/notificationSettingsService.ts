import { textIn } from '#client/account/notifications/copy.ts'
import { request } from '#client/core/http/httpClient.ts'
import { hasNotificationBridge, phonePlatform } from '#client/core/native/shell.ts'
import { getDeviceId } from '#client/core/notifications/deviceId.ts'
import { registerPushDevice } from '#client/core/notifications/webPush.ts'
import type { PhoneChallenge } from '#common/account/codes.ts'
import type { Language } from '#common/core/text/language.ts'
import type {
  NotificationChannel,
  NotificationDeliverySettings,
  NotificationSettingsResponse,
} from '#common/notifications/settings.ts'

/** In a phone's application, whether that can be reached depends on the provider of its own notifications. */
function withPushProviderState(answer: NotificationSettingsResponse): NotificationSettingsResponse {
  const platform = phonePlatform()
  if (!platform) return answer
  const { push } = answer.providers
  const isAndroid = platform === 'android'
  const configured = isAndroid ? push.androidConfigured : push.nativeConfigured
  const provider = isAndroid ? 'fcm' : 'apns'
  return { ...answer, providers: { ...answer.providers, push: { ...push, configured, provider } } }
}

/** What people want to hear, how it reaches them, and whether it does. */
export const notificationSettingsService = {
  get: async () => withPushProviderState(await request<NotificationSettingsResponse>('GET', '/notifications/settings')),

  update: async (settings: NotificationDeliverySettings) =>
    withPushProviderState(await request<NotificationSettingsResponse>('PUT', '/notifications/settings', { settings })),

  /** Has the server send something in this way. A device is registered first. */
  async sendTest(channel: NotificationChannel, language: Language = 'en') {
    const isPush = channel === 'push'
    if (isPush && !(await registerPushDevice(language)))
      throw new Error(
        textIn(language)(
          hasNotificationBridge()
            ? 'Ririda could not connect notifications. Try again.'
            : 'Could not register push on this device.',
        ),
      )
    const deviceId = isPush ? getDeviceId() : undefined
    return request<{ ok: true }>('POST', '/notifications/test', { channel, language, deviceId })
  },

  requestSmsVerification: (phone: string) =>
    request<PhoneChallenge | { alreadyVerified: true; settings: NotificationSettingsResponse }>(
      'POST',
      '/notifications/sms/verification/request',
      { phone },
    ),

  verifySmsPhone: (challenge_token: string, code: string) =>
    request<NotificationSettingsResponse>('POST', '/notifications/sms/verification/verify', { challenge_token, code }),
}

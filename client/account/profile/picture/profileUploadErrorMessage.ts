import { textIn } from '#client/account/profile/picture/copy.ts'
import { PROFILE_PICTURE_MAX_MB } from '#client/account/shared/profileAvatar.ts'
import { isRequestError } from '#client/core/http/RequestError.ts'
import { requestErrorText } from '#client/core/text/localizeUiError.ts'

/** What to tell of a photo that could not be stored: servers on the way say in many words that it is too large. */
export function profileUploadErrorMessage(error: unknown) {
  const t = textIn()
  return isSizeFailure(error)
    ? t('Upload failed: the profile picture must be {0} MB or smaller.', PROFILE_PICTURE_MAX_MB)
    : requestErrorText(error, undefined, t('Your profile could not be saved.'))
}

function isSizeFailure(error: unknown) {
  const { response, config } = isRequestError<unknown>(error) ? error : {}
  if (response?.status === 413) return true
  const { message, error: reason } = Object(response?.data) as Record<string, unknown>
  const text = [response?.data, message, reason, (error as Error | null)?.message]
    .filter(part => typeof part === 'string')
    .join(' ')
    .toLowerCase()
  if (/(request entity|entity|payload) too large/.test(text)) return true
  const isUpload = /\/uploads|\/integrations\/core\/uploadfile/i.test(config?.url ?? '')
  return isUpload && (text.includes('too large') || (text.includes('limit') && text.includes('file')))
}

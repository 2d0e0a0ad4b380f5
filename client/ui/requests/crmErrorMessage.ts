import { requestErrorText } from '#client/core/text/localizeUiError.ts'
import { getUiLanguage } from '#client/core/text/uiCopy.ts'
import { textIn } from '#client/ui/requests/copy.ts'

/** Why something has failed, in the person's language, also if nobody knows whether it has. */
export const crmErrorMessage = (error: unknown) =>
  requestErrorText(
    error,
    getUiLanguage(),
    textIn(getUiLanguage())(
      'The request result is unconfirmed. Check your connection and the original request result before trying again.',
    ),
  )

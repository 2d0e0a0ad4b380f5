import { canonicalAppUrl } from '#client/core/navigation/appAddresses.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { hasPage } from '#client/core/navigation/pageRegistry.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { writeClipboardText } from '#client/ui/text/writeClipboardText.ts'

const PAGE = 'FormPublicResponder'

export const hasPublicPage = () => hasPage(PAGE)

/** Where people without an account fill the form in, once it is published for them. */
export const publicFormUrl = (formId: string) => canonicalAppUrl('forms', createPageUrl(PAGE, { formId }))

export async function copyPublicLink(formId: string, done: string) {
  try {
    await writeClipboardText(publicFormUrl(formId))
    toast({ title: done })
  } catch (error) {
    console.error('Copy public link failed', error)
  }
}

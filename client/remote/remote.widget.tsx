import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useText } from '#client/remote/copy.ts'
import { InlineLookupForm } from '#client/ui/widgets/InlineLookupForm.tsx'
import { toLatinDigits } from '#common/core/text/numbers.ts'
import { CODE_LENGTH } from '#common/remote/codes.ts'

/** Leads to the screen that somebody shows, by its code. */
export default function RemoteWidget() {
  const t = useText()
  return (
    <InlineLookupForm
      label={t('Code')}
      action={t('Join')}
      inputMode="numeric"
      dir="ltr"
      clean={typed => toLatinDigits(typed).replace(/\D/g, '').slice(0, CODE_LENGTH)}
      addressOf={code => (code.length === CODE_LENGTH ? createPageUrl('RemoteDesk', { code }) : undefined)}
    />
  )
}

import { isRequestError } from '#client/core/http/RequestError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/configuration/copy.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useFields } from '#client/crm/records/shared/fields/useFields.ts'
import { useFieldWords } from '#client/crm/records/shared/fields/useFieldWords.ts'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { pickLanguageText } from '#common/core/text/language.ts'
import type { LackingDeals as Lacking } from '#common/crm/configuration/functions.ts'
import { participantRoleLabels } from '#common/crm/messaging/mail/records.ts'

/** Which deals the server would not let into another stage without a reason, if that is why it has refused. */
export const lackingIn = (problem: unknown) =>
  isRequestError<{ lacking?: Lacking }>(problem) ? problem.response?.data?.lacking : undefined

interface LackingDealsProps {
  lacking: Lacking
  reason: string
  onReason: (reason: string) => void
}

/** Says how many deals of a removed stage lack what the next one asks for, and asks why they go there all the same. */
export function LackingDeals({ lacking: { count, missing, canExcept }, reason, onReason }: LackingDealsProps) {
  const t = useText()
  const { language } = useLanguage()
  const { titleOf } = useFieldWords()
  const { count: write } = useCrmFormatters()
  const fields = [...useFields('DEAL'), ...useFields('CUSTOMER')]
  const nameOf = ({ code, name, role }: Lacking['missing'][number]) => {
    if (role) return pickLanguageText(language, ...participantRoleLabels[role])
    if (code === 'ACTION_REQUIRED') return t('Next action')
    const field = fields.find(each => each.name === name)
    return field ? titleOf(field) : t('A field that you may not see')
  }
  return (
    <Notice tone="warning">
      {t('Deals that lack what this stage asks for: {0}', write(count))}
      <ul>
        {missing.map(each => (
          <li key={[each.code, each.name, each.role].join(' ')}>
            <bdi>{nameOf(each)}</bdi>: {write(each.count)}
          </li>
        ))}
      </ul>
      {canExcept && (
        <FormField label={t('Why do they go there all the same?')}>
          <Textarea dir="auto" maxLength={2000} value={reason} onChange={event => onReason(event.target.value)} />
        </FormField>
      )}
    </Notice>
  )
}

import { Suspense } from 'react'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/forms/shared/copy.ts'
import { SignatureImage } from '#client/ui/fields/SignatureImage.tsx'
import { isRecord } from '#common/core/isRecord.ts'
import { parseSignature } from '#common/fields/fieldValues.ts'
import { isFormAnswerUnset, type SignedSignature, unwrapFormAnswer } from '#common/forms/answers.ts'
import { readFormAnswer } from '#common/forms/readFormAnswer.ts'
import type { FormElement } from '#common/forms/schema.ts'

const LongAnswer = lazyPage(() => import('#client/forms/shared/controls/LongAnswer.tsx'), 'LongAnswer')

/** What somebody has answered. */
export default function FormAnswer({ field: { type }, value: answer }: { field: FormElement; value: unknown }) {
  const { language } = useLanguage()
  const value = unwrapFormAnswer(answer)
  if (!isFormAnswerUnset(answer)) {
    if (type === 'SIGNATURE') return <Signed value={value} />
    if (type === 'FILE' || (type === 'LOCATION' && isRecord(value)))
      return (
        <Suspense fallback={readFormAnswer(answer, type, language)}>
          <LongAnswer value={value} />
        </Suspense>
      )
  }
  // It has a direction of its own, and stands below its question all the same.
  return (
    <div className="form-answer">
      <bdi>
        {readFormAnswer(answer, type, language)
          .split(/(\u2068[^\u2069]*\u2069)/)
          .map((part, at) =>
            // A line ends between two dates, and within one only where there is no room for it.
            // oxlint-disable-next-line react/no-array-index-key -- parts have nothing else
            part.startsWith('\u2068') ? (
              <span key={at} className="inline-block">
                {part}
              </span>
            ) : (
              part
            ),
          )}
      </bdi>
    </div>
  )
}

function Signed({ value }: { value: unknown }) {
  const t = useText()
  const { formatDate } = useDates()
  const { signedByName, signedByEmail, signedAt } = (isRecord(value) ? value : {}) as SignedSignature
  const signature = parseSignature(value)
  const isSigned = !!(signature.imageDataUrl || signature.typedName)
  const signer = signedByName || signature.typedName || signedByEmail
  return (
    <div className="form-answer" data-signed={isSigned}>
      {isSigned ? <SignatureImage value={signature} /> : t('N/A')}
      {signer && (
        <small>
          {t('Signed by {0}', signer)}
          {signedByEmail && signedByEmail !== signer && (
            <>
              {' '}
              <bdi>{signedByEmail}</bdi>
            </>
          )}
          {signedAt && ` · ${t('Signed {0}', formatDate(signedAt, { dateStyle: 'medium', timeStyle: 'short' }))}`}
        </small>
      )}
    </div>
  )
}

import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/inquiries/copy.ts'
import { toPersianDigits } from '#common/core/text/numbers.ts'
import type { PlatformInquiry } from '#common/crm/inquiries/functions.ts'

interface InquiryTextProps {
  inquiry: PlatformInquiry
  /** When it has come, written as elsewhere on this page. */
  received: string
}

/** What a visitor of the website has written, and how to answer them. */
export function InquiryText({ inquiry, received }: InquiryTextProps) {
  const t = useText()
  const { language } = useLanguage()
  const { name, company, email, message, team_size } = inquiry
  return (
    <div className="flex w-full min-w-0 flex-col gap-sm">
      <p className="break-words">
        <bdi className="font-medium">{name}</bdi>
        {company && (
          <>
            {' · '}
            <bdi>{company}</bdi>
          </>
        )}
        {email && (
          <>
            {' · '}
            <a href={`mailto:${encodeURIComponent(email)}`} dir="ltr" className="text-primary underline">
              {email}
            </a>
          </>
        )}
      </p>
      {/* The keyboard scrolls it too. */}
      <p
        dir="auto"
        // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex
        tabIndex={0}
        className="max-h-[30vh] overflow-auto break-words whitespace-pre-wrap ltr:text-left rtl:text-right"
      >
        {message}
      </p>
      <p className="type-caption text-muted">
        {received}
        {team_size && (
          <>
            {` · ${t('Team size')}: `}
            <bdi>{language === 'fa' ? toPersianDigits(team_size) : team_size}</bdi>
          </>
        )}
      </p>
    </div>
  )
}

import type { ReactNode } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/email/read/copy.ts'
import { MailFiles, type MailFilesProps } from '#client/email/read/MailFiles.tsx'
import { MailPeople } from '#client/email/read/MailPeople.tsx'
import { OriginalEmailBody, type OriginalEmailBodyProps } from '#client/email/shared/OriginalEmailBody.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { pickLanguageText } from '#common/core/text/language.ts'
import { EMAIL_ERRORS } from '#common/email/errorCodes.ts'
import type { OriginalMail } from '#common/email/read/parsedMail.ts'

interface OriginalEmailMessageProps
  extends Pick<OriginalEmailBodyProps, 'inline' | 'remote' | 'isPlain'>, Omit<MailFilesProps, 'files'> {
  message: OriginalMail
  /** Stands before the subject, such as the way back. */
  before?: ReactNode
  /** What can be done with the mail, behind its subject. */
  tools?: ReactNode
  /** Stands above the words. */
  notices?: ReactNode
  /** Stands at the end. */
  children?: ReactNode
}

/** One mail as it came: who wrote it, what it says, and its files. */
export function OriginalEmailMessage({
  message,
  before,
  tools,
  inline,
  remote,
  isPlain,
  notices,
  children,
  ...files
}: OriginalEmailMessageProps) {
  const t = useText()
  const { language } = useLanguage()
  const { parsed, reviewCode, date } = message
  const reason = reviewCode && EMAIL_ERRORS[reviewCode]
  return (
    <>
      <header className="mail-head">
        {before}
        <h2>
          <bdi>{parsed?.subject || t('No subject')}</bdi>
        </h2>
        {tools}
      </header>
      <div className="mail-letter">
        {parsed ? (
          <>
            <MailPeople mail={parsed} date={date} />
            {parsed.origin !== 'PERSON_CANDIDATE' && (
              <p className="mail-origin">
                {parsed.origin === 'DELIVERY_REPORT'
                  ? t('Delivery status report')
                  : t('Automatic or mailing-list message')}
              </p>
            )}
            {(!!reviewCode || parsed.review.length > 0) && (
              <Notice>
                {reason
                  ? pickLanguageText(language, reason[0], reason[1], reason[2])
                  : t('This message or its attachments need review.')}
              </Notice>
            )}
            {notices}
            <OriginalEmailBody {...{ inline, remote, isPlain }} html={parsed.html} text={parsed.text} />
            <MailFiles files={parsed.attachments} {...files} />
          </>
        ) : (
          <Notice>{t('This message was retained for review and has no available preview.')}</Notice>
        )}
        {children}
      </div>
    </>
  )
}

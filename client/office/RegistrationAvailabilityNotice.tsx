import '#client/ui/kit/Field.css'
import { Link } from 'react-router'
import { useOptionalWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/office/shared/registrationCopy.ts'
import { officeNumberingHint } from '#client/ui/fields/officeNumberingHint.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import type { RegistrationAvailability } from '#common/office/registration.ts'

/** Why no official number can be given out now, and what to do about it. Nothing if all is well. */
export function RegistrationAvailabilityNotice({ availability }: { availability: RegistrationAvailability }) {
  const t = useText()
  const { language } = useLanguage()
  const mayOpenOffice = useOptionalWorkspaceAccess()?.canAccessApp('office')
  const { code, ready, refresh } = availability
  if (ready && !code) return
  if (code === 'LOADING') return <p className="rd-hint">{officeNumberingHint({ code }, language)}</p>
  if (code === 'NOT_ALLOWED')
    return <Notice>{t('You may not use any numbering series. The head of Systems and Procedures can let you.')}</Notice>
  if (code === 'SERIES_UNAVAILABLE') return <Notice>{t('The series of this field gives you no numbers now.')}</Notice>
  return (
    <Notice
      action={
        code === 'LOAD_FAILED' ? (
          <Button type="button" variant="outline" size="sm" onClick={refresh}>
            {t('Try again')}
          </Button>
        ) : (
          mayOpenOffice && (
            <Button asChild variant="outline" size="sm">
              <Link to={createPageUrl('Organization?tab=numbering')}>{t('Configure numbering series')}</Link>
            </Button>
          )
        )
      }
    >
      {officeNumberingHint({ code }, language)}
    </Notice>
  )
}

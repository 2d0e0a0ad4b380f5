import type { CSSProperties } from 'react'
import { Link, useNavigate } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useAgeLabel } from '#client/core/text/useAgeLabel.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/forms/lists/copy.ts'
import { FormActions } from '#client/forms/lists/FormActions.tsx'
import { FormStar } from '#client/forms/lists/FormStar.tsx'
import { FormState } from '#client/forms/lists/FormState.tsx'
import { formTint } from '#client/forms/lists/formTint.ts'
import type { ListedForm } from '#client/forms/lists/useForms.ts'
import { RiridaForms } from '#client/ui/icons/RiridaForms.ts'
import { MoreCount } from '#client/ui/kit/MoreCount.tsx'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { findProfiles, personName } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { TableCell, TableRow } from '#client/ui/table/Table.tsx'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'

interface FormRowProps extends ListedForm {
  /** Where it stands on the page. */
  place: number
  /** Of no form on the page anybody else counts the responses. */
  hasFigures: boolean
}

export function FormRow({ place, hasFigures, ...listed }: FormRowProps) {
  const t = useText()
  const ageLabel = useAgeLabel()
  const { language } = useLanguage()
  const navigate = useNavigate()
  const isPhone = usePhoneLayout()
  const { everybody } = useMemberDirectory()
  const { form, isManager, figures } = listed
  const { id, name, description } = form
  const address = createPageUrl(isManager ? 'FormBuilder' : 'FormSubmission', { formId: id })
  return (
    <TableRow className="listed-form" onDoubleClick={() => void navigate(address)}>
      {/* A long name is cut, rather than the table scrolled. */}
      <TableCell className="w-full max-w-0">
        <Link to={address} className="form-name" style={{ '--tint': formTint(place) } as CSSProperties}>
          <RiridaForms size={20} aria-hidden />
          <bdi title={name}>{name}</bdi>
          {isPhone ? (
            <FormState form={form} />
          ) : (
            description && (
              <small>
                <bdi>{description}</bdi>
              </small>
            )
          )}
        </Link>
      </TableCell>
      {hasFigures && (
        <TableCell>
          {!!figures && (
            <Link to={createPageUrl('FormsInbox', { formId: id })} className="form-count">
              <span className="sr-only">{t('Responses')} </span>
              {figures.response_count.toLocaleString(language)}
            </Link>
          )}
        </TableCell>
      )}
      {hasFigures && !isPhone && (
        <TableCell className="max-lg:hidden">
          {!!figures && (
            <span className="form-senders">
              {findProfiles(everybody, figures.submitters).map(profile => (
                <PersonAvatar key={profile.email} profile={profile} size={22} title={personName(profile)} />
              ))}
              <MoreCount count={figures.submitter_count - figures.submitters.length} />
            </span>
          )}
        </TableCell>
      )}
      {!isPhone && (
        <>
          <TableCell className="whitespace-nowrap text-muted">{ageLabel(form.updated_date)}</TableCell>
          <TableCell>
            <FormState form={form} />
          </TableCell>
        </>
      )}
      <TableCell>
        <span className="form-tools">
          {!(isPhone && isManager) && <FormStar {...listed} />}
          {isManager && <FormActions {...listed} />}
        </span>
      </TableCell>
    </TableRow>
  )
}

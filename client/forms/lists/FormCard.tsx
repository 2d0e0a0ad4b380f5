import '#client/forms/lists/Lists.css'
import type { CSSProperties } from 'react'
import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useText } from '#client/forms/lists/copy.ts'
import { FormActions } from '#client/forms/lists/FormActions.tsx'
import { FormStar } from '#client/forms/lists/FormStar.tsx'
import { FormState } from '#client/forms/lists/FormState.tsx'
import { formTint } from '#client/forms/lists/formTint.ts'
import type { ListedForm } from '#client/forms/lists/useForms.ts'
import { RiridaForms } from '#client/ui/icons/RiridaForms.ts'
import { Button } from '#client/ui/kit/Button.tsx'

/** A form with all that somebody can do with it. It stands in a `ul`. */
export function FormCard({ place, ...listed }: ListedForm & { place: number }) {
  const t = useText()
  const { form, isManager, figures } = listed
  const { id, name, description, status, is_archived, field_count = 0 } = form
  const isOpen = status === 'PUBLISHED' && !is_archived
  const to = (page: string) => createPageUrl(page, { formId: id })
  return (
    <li className="form-card" style={{ '--tint': formTint(place) } as CSSProperties}>
      <header>
        <RiridaForms size={20} aria-hidden />
        <h3>
          <Link to={to(isManager ? 'FormBuilder' : 'FormSubmission')}>
            <bdi title={name}>{name}</bdi>
          </Link>
        </h3>
        <FormStar {...listed} />
        {isManager && <FormActions {...listed} />}
      </header>
      <p>
        <bdi>{description || t('No description')}</bdi>
      </p>
      <p className="form-card-facts">
        <FormState form={form} />
        <span>{field_count === 1 ? t('1 field') : t('{0} fields', field_count)}</span>
      </p>
      <footer>
        {isManager && (
          <Button asChild variant="outline" size="sm">
            <Link to={to('FormBuilder')}>{t('Edit Form')}</Link>
          </Button>
        )}
        {isOpen ? (
          <Button asChild variant={isManager ? 'outline' : 'default'} size="sm">
            <Link to={to('FormSubmission')}>{t('Fill Form')}</Link>
          </Button>
        ) : (
          <Button variant="outline" size="sm" disabled>
            {t('Fill Form')}
          </Button>
        )}
        {isManager && (
          <Button asChild variant="ghost" size="sm">
            <Link to={to('FormsInbox')}>{t('Responses ({0})', figures?.response_count ?? 0)}</Link>
          </Button>
        )}
      </footer>
      <small>
        {!isOpen
          ? is_archived
            ? t('Archived: it takes no answers.')
            : t('Publish the form before filling it.')
          : isManager
            ? t('Only its creator and the workspace owner can view responses and access details.')
            : t('You can fill this form; submitted responses are visible only to its creator and the workspace owner.')}
      </small>
    </li>
  )
}

import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useMomentLabel } from '#client/core/text/useDayLabel.ts'
import { useText } from '#client/forms/lists/copy.ts'
import type { useForms } from '#client/forms/lists/useForms.ts'
import { RiridaInbox } from '#client/ui/icons/RiridaInbox.ts'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'
import { SectionHeader } from '#client/ui/kit/SectionHeader.tsx'
import { findProfiles, personName } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'

const SHOWN = 5

/** What has happened to the forms last. */
export function FormNews({ forms, overview }: Pick<ReturnType<typeof useForms>, 'forms' | 'overview'>) {
  const t = useText()
  const momentLabel = useMomentLabel()
  const { everybody } = useMemberDirectory()
  const nameOf = (email: string) => personName(findProfiles(everybody, [email])[0]!)
  const responses = (overview.answer?.recent ?? []).map(({ id, form_id, submitted_by, created_date }) => ({
    id,
    Icon: RiridaInbox,
    who: submitted_by ? nameOf(submitted_by) : t('Form submitter'),
    what: t('Submitted a response'),
    subject: forms.find(({ form }) => form.id === form_id)?.form.name,
    moment: created_date,
    to: createPageUrl('FormResponseViewer', { response_id: id }),
  }))
  const changes = forms.map(({ form, isManager }) => ({
    id: form.id,
    Icon: RiridaPencil,
    who: form.created_by ? nameOf(form.created_by) : t('Team member'),
    what: t('Updated a form'),
    subject: form.name,
    moment: form.updated_date,
    to: createPageUrl(isManager ? 'FormBuilder' : 'FormSubmission', { formId: form.id }),
  }))
  const news = [...responses, ...changes].toSorted((a, b) => b.moment.localeCompare(a.moment)).slice(0, SHOWN)
  return (
    <section className="flex flex-col gap-sm">
      <SectionHeader title={t('Recent activity')} />
      <ul className="form-news">
        {news.map(({ id, Icon, who, what, subject, moment, to }) => (
          <li key={id}>
            <Link to={to}>
              <Icon size={16} aria-hidden />
              <span className="truncate">
                <bdi className="text-ink font-medium">{who}</bdi> {what}
                {subject && (
                  <>
                    {' · '}
                    <bdi>{subject}</bdi>
                  </>
                )}
              </span>
              <time dateTime={moment}>{momentLabel(moment)}</time>
            </Link>
          </li>
        ))}
      </ul>
    </section>
  )
}

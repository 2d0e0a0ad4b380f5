import '#client/crm/messaging/email-campaigns/variants.css'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useText } from '#client/crm/messaging/email-campaigns/copy.ts'
import { compareVariants } from '#client/crm/messaging/email-campaigns/data.ts'
import type { RecordOf } from '#common/core/records.ts'

const empty = { accepted: 0, answered: 0, optedOut: 0 }

/** How readers took the two texts of a run. Nobody says here which is better: with few readers that is chance. */
export function VariantComparison({ run }: { run: RecordOf<'CrmCampaignRun'> }) {
  const t = useText()
  const format = useCrmFormatters()
  const { experiment } = run
  const { answer: outcomes } = useAnswer(
    () => compareVariants({ run_id: run.id, __fresh: true }),
    ({ entity, id }) => entity === 'CrmCampaignRun' && id === run.id,
    run.id,
  )
  const ids = experiment ? [experiment.variantA, experiment.variantB] : []
  const { records: versions } = useRecords('CrmEmailTemplateVersion', experiment ? { query: { id: ids } } : null)
  if (!experiment) return null
  const variants = (['A', 'B'] as const).map((variant, at) => ({
    variant,
    figures: outcomes && (outcomes.find(each => each.variant === variant) ?? empty),
    subject: versions.find(({ id }) => id === ids[at])?.subject,
  }))
  const share = (part: number, all: number) => format.count(part / all, { style: 'percent', maximumFractionDigits: 1 })
  const rows = [
    ['answered', t('Answered')],
    ['optedOut', t('Unsubscribed')],
  ] as const
  return (
    <section className="variant-comparison" aria-label={t('Both versions side by side')}>
      <h3>{t('Both versions side by side')}</h3>
      <table>
        <thead>
          <tr>
            <th scope="col">{t('Version')}</th>
            {variants.map(({ variant, subject, figures }) => (
              <th key={variant} scope="col">
                <b className="campaign-variant">{variant}</b>
                <bdi>{subject}</bdi>
                {figures && <small>{t('{0} accepted', figures.accepted)}</small>}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {rows.map(([field, label]) => (
            <tr key={field}>
              <th scope="row">{label}</th>
              {variants.map(({ variant, figures }) => (
                <td key={variant}>
                  {figures && <b>{format.count(figures[field])}</b>}
                  {!!figures?.accepted && <small>{share(figures[field], figures.accepted)}</small>}
                </td>
              ))}
            </tr>
          ))}
        </tbody>
      </table>
    </section>
  )
}

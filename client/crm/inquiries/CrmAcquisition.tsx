import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { CrmPageHeader } from '#client/crm/foundation/shared/CrmPageHeader.tsx'
import { CrmAmount } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useText } from '#client/crm/inquiries/copy.ts'
import { inquiries } from '#client/crm/inquiries/data.ts'
import { FormTouchpoints } from '#client/crm/intake/shared/FormTouchpoints.tsx'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { EmptyListDrawing } from '#client/ui/kit/drawings.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from '#client/ui/table/Table.tsx'
import { pickLanguageText } from '#common/core/text/language.ts'
import { titleOfCrmSection } from '#common/crm/foundation/sections.ts'
import type { Credit } from '#common/crm/inquiries/attribution.ts'

/** Which sources have brought customers, and what has come of these. */
export default function CrmAcquisition() {
  const t = useText()
  const { language } = useLanguage()
  // All leads and deals are looked at for this, and so not for each that changes.
  const { answer, error, reload } = useAnswer(() => inquiries.getAcquisition({ __fresh: true }))
  const touches = [
    ['first', t('First touch')],
    ['last', t('Last touch')],
  ] as const
  return (
    <AppPage>
      <CrmPageHeader
        title={pickLanguageText(language, ...titleOfCrmSection('acquisition'))}
        description={t(
          'First touch is the first lead of a customer, and last touch the one that became the deal. Only what you may open is counted.',
        )}
      />
      {!answer && <UnreadRecords error={error as Error | null} reload={reload} />}
      {answer && <ErrorNotice error={error} onRetry={reload} />}
      {answer?.length === 0 && (
        <AppEmptyState
          illustration={<EmptyListDrawing />}
          title={t('No leads yet')}
          description={t('Say in a lead where it comes from: here you see what has come of it.')}
        />
      )}
      {!!answer?.length && (
        <Table>
          <TableHeader>
            <TableRow>
              <TableHead>{t('Source')}</TableHead>
              {touches.map(([touch, name]) => (
                <Heads key={touch} touch={name} />
              ))}
            </TableRow>
          </TableHeader>
          <TableBody>
            {answer.map(row => (
              <TableRow key={row.source}>
                <TableCell className="font-medium">
                  <bdi>{row.source || t('Direct / unknown')}</bdi>
                </TableCell>
                {touches.map(([touch]) => (
                  <CreditCells key={touch} credit={row[touch]} />
                ))}
              </TableRow>
            ))}
          </TableBody>
        </Table>
      )}
      <FormTouchpoints />
    </AppPage>
  )
}

function Heads({ touch }: { touch: string }) {
  const t = useText()
  return [t('Leads'), t('Won deals'), t('Revenue')].map(name => (
    <TableHead key={name}>
      {touch}: {name}
    </TableHead>
  ))
}

function CreditCells({ credit: { leads, wonDeals, revenue = {} } }: { credit: Credit }) {
  const format = useCrmFormatters()
  return (
    <>
      <TableCell>{format.count(leads)}</TableCell>
      <TableCell>{format.count(wonDeals)}</TableCell>
      <TableCell>
        {Object.entries(revenue).map(([currency, amount]) => (
          <div key={currency}>
            <CrmAmount amount={amount} currency={currency} />
          </div>
        ))}
      </TableCell>
    </>
  )
}

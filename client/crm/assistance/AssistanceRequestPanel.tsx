/*
 * Lets somebody choose a kind of help and the parts of a record to read, shows exactly what would
 * be sent, and then asks the model. Each change of the parts fetches a new review, and its hash
 * goes along with the question, so asking is possible only once a review has arrived with
 * something in it. The answer is kept with the record's revision and gives way to a notice when
 * the record has moved on.
 */
import { useState } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { AssistanceAnswer } from '#client/crm/assistance/AssistanceAnswer.tsx'
import { useText } from '#client/crm/assistance/copy.ts'
import { askAssistance, reviewAssistance } from '#client/crm/assistance/data.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import {
  ASSISTANCE_KINDS,
  ASSISTANCE_SOURCES,
  type AssistanceKind,
  type AssistanceSource,
  isClassified,
} from '#common/crm/assistance/assistance.ts'
import type { AssistanceProposal } from '#common/crm/assistance/functions.ts'
import { recordStatusLabel } from '#common/crm/records/recordLabels.ts'

/**
 * The kind is kept with its answer because the choice above can change afterwards, and the buttons
 * must still fit what was asked.
 */
interface Answered {
  kind: AssistanceKind
  proposal: AssistanceProposal
  /** Of the record, as the model has read it. */
  revision: string
}

/** Asks for something about a record. Whatever would leave the CRM stands there first, word for word. */
export function AssistanceRequestPanel({ record }: { record: RecordOf<'CrmRecord'> }) {
  const t = useText()
  const { language } = useLanguage()
  const { id: record_id, record_revision: revision } = record
  // The customer's name and private notes start unticked, so they go out only if somebody adds
  // them.
  const [sources, setSources] = useState<readonly AssistanceSource[]>(['title', 'status', 'description'])
  const [kind, setKind] = useState<AssistanceKind>('SUMMARY')
  const [isAsking, setIsAsking] = useState(false)
  const [problem, setProblem] = useState<unknown>()
  const [answered, setAnswered] = useState<Answered>()
  // Filtering the fixed list gives the sources one order, whatever order they were ticked in.
  // Unticking the title and ticking it again moves it to the end of the state, yet the request and
  // the key below stay the same.
  const asked = { record_id, sources: ASSISTANCE_SOURCES.filter(source => sources.includes(source)) }
  // Reviewed again when the record's revision or the chosen sources change, and when notes or
  // customers do, as their text can be part of it. With nothing ticked no request is made and the
  // answer is undefined, which keeps the button disabled.
  const scope = useAnswer(
    async () => (asked.sources.length ? reviewAssistance(asked) : undefined),
    ({ entity }) => entity === 'CrmNote' || entity === 'CrmCustomer',
    `${revision} ${asked.sources.join()}`,
  )
  const names: Record<AssistanceSource, string> = {
    title: t('Record title'),
    customer: t('Customer name'),
    status: t('Record status'),
    description: t('Description'),
    notes: t('Private notes'),
  }
  const kinds: Record<AssistanceKind, string> = {
    SUMMARY: t('Summary'),
    CLASSIFICATION: t('Classification suggestion'),
    DRAFT: t('Message draft'),
    NEXT_ACTIONS: t('Next action suggestions'),
  }

  // Takes the hash of the review on screen, so that the question is tied to the text that the
  // person has just seen.
  async function ask(reviewHash: string) {
    setIsAsking(true)
    setProblem(undefined)
    setAnswered(undefined)
    try {
      // The revision is the one from the render in which the button was pressed. If the record
      // goes from revision 4 to 5 during the wait, the answer is stored with 4 and the notice
      // appears in its place.
      setAnswered({ kind, revision, proposal: await askAssistance({ ...asked, kind, reviewHash, language }) })
    } catch (error) {
      setProblem(error)
      // The review may be out of date by now, so a fresh one is fetched for the next attempt.
      scope.refresh()
    }
    setIsAsking(false)
  }

  // The fieldset is disabled during the wait, so kind and sources cannot drift from what was
  // asked. An answer with no sources says that nothing is filled in; an undefined one says
  // nothing, as it is loading, failed or has nothing ticked.
  return (
    <>
      <fieldset disabled={isAsking} className="grid gap-lg">
        <ChoiceField
          label={t('What you want')}
          value={kind}
          onChange={setKind}
          options={ASSISTANCE_KINDS.filter(each => each !== 'CLASSIFICATION' || isClassified(record.kind)).map(each => [
            each,
            kinds[each],
          ])}
        />
        <fieldset>
          <legend className="rd-label">{t('What the model reads')}</legend>
          <div className="flex flex-wrap gap-x-lg">
            {ASSISTANCE_SOURCES.map(source => (
              <Checkbox
                key={source}
                checked={sources.includes(source)}
                onCheckedChange={isOn =>
                  setSources(isOn ? [...sources, source] : sources.filter(each => each !== source))
                }
              >
                {names[source]}
              </Checkbox>
            ))}
          </div>
        </fieldset>
        <ErrorNotice error={scope.error} onRetry={scope.reload} />
        {scope.answer?.service && (
          <p>{t('What stands here goes to {0}.', joinFacts([scope.answer.service, scope.answer.region]))}</p>
        )}
        {scope.answer && (
          <dl aria-label={t('This leaves the CRM')} className="grid max-h-[30vh] gap-sm overflow-auto">
            {scope.answer.sources.map(({ source, text }) => (
              <div key={source}>
                <dt className="type-caption text-muted">{names[source]}</dt>
                <dd dir="auto" className="break-words whitespace-pre-wrap ltr:text-left rtl:text-right">
                  {source === 'status' ? recordStatusLabel(text, language) : text}
                </dd>
              </div>
            ))}
          </dl>
        )}
        {scope.answer?.sources.length === 0 && <p className="text-muted">{t('Nothing of it is filled in.')}</p>}
        <Button
          type="button"
          className="justify-self-start"
          busy={isAsking}
          disabled={!scope.answer?.sources.length}
          onClick={() => scope.answer && void ask(scope.answer.reviewHash)}
        >
          {t('Send this, and ask')}
        </Button>
      </fieldset>
      <ErrorNotice error={problem} />
      {answered &&
        (answered.revision === revision ? (
          <AssistanceAnswer record={record} kind={answered.kind} proposal={answered.proposal} />
        ) : (
          <Notice>{t('Original sources changed. Review again.')}</Notice>
        ))}
    </>
  )
}

import { useState } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useText } from '#client/crm/messaging/email-campaigns/copy.ts'
import { optOutOfCampaigns, readOptOut } from '#client/crm/messaging/email-campaigns/data.ts'
import { Brand } from '#client/ui/Brand.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { AppPageHeader } from '#client/ui/kit/AppPageHeader.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'

/** Where marketing leads whoever wants no more of it. It takes one press: mail programs open each link by themselves. */
export default function OptOut({ token }: { token: string }) {
  const t = useText()
  const { answer, error, reload } = useAnswer(() => readOptOut({ token }))
  const [isBusy, setIsBusy] = useState(false)
  const [isOut, setIsOut] = useState(false)
  const [problem, setProblem] = useState<unknown>()
  async function end() {
    setIsBusy(true)
    try {
      await optOutOfCampaigns({ token })
      setIsOut(true)
      setProblem(undefined)
    } catch (error) {
      setProblem(error)
    }
    setIsBusy(false)
  }
  if (!answer)
    return (
      <AppPage size="narrow">
        <Brand />
        <UnreadRecords error={(error as Error | undefined) ?? null} reload={reload} />
      </AppPage>
    )
  const { sender, address } = answer
  const isOver = isOut || answer.isOut
  return (
    <AppPage size="narrow">
      <Brand />
      <AppPageHeader
        title={t('News from {0}', sender)}
        description={isOver ? address : t('They are sent to {0}.', address)}
      />
      <ErrorNotice error={problem} />
      {isOver ? (
        <Notice tone="success">{t('You get no more of them.')}</Notice>
      ) : (
        <Button className="self-start" busy={isBusy} onClick={end}>
          {t('Unsubscribe')}
        </Button>
      )}
    </AppPage>
  )
}

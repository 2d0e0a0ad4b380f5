import { useState } from 'react'
import { useText } from '#client/dashboards/operations/copy.ts'
import { refuseDeliveries } from '#client/dashboards/operations/data.ts'
import { Brand } from '#client/ui/Brand.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { AppPageHeader } from '#client/ui/kit/AppPageHeader.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'

/** Where a mail with figures leads whoever wants no more of them, with an account or without. */
export default function EndFigures({ token }: { token: string }) {
  const t = useText()
  const [isBusy, setIsBusy] = useState(false)
  const [reader, setReader] = useState('')
  const [problem, setProblem] = useState<unknown>()
  async function end() {
    setIsBusy(true)
    try {
      setReader((await refuseDeliveries({ token })).email)
      setProblem(undefined)
    } catch (error) {
      setProblem(error)
    }
    setIsBusy(false)
  }
  return (
    <AppPage size="narrow">
      <Brand />
      <AppPageHeader
        title={t('Figures by email')}
        description={t('This ends all emails with figures of this workspace for you. Others go on to get them.')}
      />
      <ErrorNotice error={problem} />
      {reader ? (
        <Notice tone="success">{t('{0} gets no more of them.', reader)}</Notice>
      ) : (
        <Button className="self-start" busy={isBusy} onClick={end}>
          {t('No more of these emails')}
        </Button>
      )}
    </AppPage>
  )
}

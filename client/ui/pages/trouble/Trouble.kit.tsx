import { type ReactNode, useState } from 'react'
import { Button } from '#client/ui/kit/Button.tsx'
import { sampleText as say } from '#client/ui/kit/sampleText.ts'
import { TaskOpeningDialog } from '#client/ui/loaders/TaskOpeningDialog.tsx'
import NotFoundPage from '#client/ui/pages/NotFoundPage.tsx'
import AppUpdateDialog from '#client/ui/pages/trouble/AppUpdateDialog.tsx'
import MaintenancePage from '#client/ui/pages/trouble/MaintenancePage.tsx'

const Small = ({ children }: { children: ReactNode }) => (
  <div className="overflow-hidden rounded-xl shadow-float [&>main]:min-h-[420px]!">{children}</div>
)

export default function Trouble() {
  const [opened, setOpened] = useState('')
  const [isChecking, setIsChecking] = useState(false)
  const check = () => {
    setIsChecking(true)
    setTimeout(() => setIsChecking(false), 1500)
  }
  const close = () => setOpened('')
  const task = { title: say('Stop double charges', 'توقف برداشت دوباره', 'Çifte ödemeleri durdur') }
  return (
    <>
      <div className="grid gap-xl md:grid-cols-2">
        <Small>
          <NotFoundPage />
        </Small>
        <Small>
          <MaintenancePage showOperations unavailable={!isChecking} checking={isChecking} onCheck={check} />
        </Small>
      </div>
      <div className="flex flex-wrap gap-sm">
        <Button variant="outline" onClick={() => setOpened('update')}>
          {say('New version', 'نسخهٔ جدید', 'Yeni sürüm')}
        </Button>
        <Button variant="outline" onClick={() => setOpened('task')}>
          {say('A task opens', 'باز شدن تسک', 'Bir görev açılıyor')}
        </Button>
        <Button variant="outline" onClick={() => setOpened('failed task')}>
          {say('A task fails', 'باز نشدن تسک', 'Bir görev açılamıyor')}
        </Button>
      </div>
      <AppUpdateDialog open={opened === 'update'} checking={isChecking} onCheck={check} />
      {opened === 'task' && <TaskOpeningDialog task={task} onClose={close} />}
      {opened === 'failed task' && <TaskOpeningDialog task={task} error onClose={close} onRetry={close} />}
    </>
  )
}

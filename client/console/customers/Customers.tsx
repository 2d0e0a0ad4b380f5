import { useState } from 'react'
import { useNavigate, useSearchParams } from 'react-router'
import { Accounts } from '#client/console/customers/Accounts.tsx'
import { useText } from '#client/console/customers/copy.ts'
import { FactRow } from '#client/console/customers/FactRow.tsx'
import { NewAccountDialog } from '#client/console/customers/NewAccountDialog.tsx'
import { NewWorkspaceDialog } from '#client/console/customers/NewWorkspaceDialog.tsx'
import { workspaceAddress } from '#client/console/customers/workspaceAddress.ts'
import { WorkspaceDetails } from '#client/console/customers/WorkspaceDetails.tsx'
import { Workspaces } from '#client/console/customers/Workspaces.tsx'
import { platformAdmin } from '#client/console/data.ts'
import { useConsoleAnswer } from '#client/console/shared/useConsoleAnswer.ts'
import { useOperatorRole } from '#client/console/shared/useOperatorRole.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { AppSegmentedControl } from '#client/ui/kit/AppSegmentedControl.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { mayOperate } from '#common/access/operators.ts'
import { formatNumber } from '#common/core/text/numbers.ts'

const readOverview = () => platformAdmin.getOverview({})

/** All workspaces with their people, or the one that the address names. */
export default function Customers() {
  const [search] = useSearchParams()
  const id = search.get('company') ?? search.get('workspace') ?? search.get('workspaceId')
  return id ? <WorkspaceDetails key={id} id={id} /> : <Everybody />
}

function Everybody() {
  const t = useText()
  const { language } = useLanguage()
  const navigate = useNavigate()
  const managesAccounts = mayOperate(useOperatorRole(), 'manageAccounts')
  const { answer: counts } = useConsoleAnswer(readOverview)
  const [shown, setShown] = useState<'workspaces' | 'accounts'>('workspaces')
  const [isCreating, setIsCreating] = useState(false)
  const number = (value?: number) => (value === undefined ? '…' : formatNumber(value, language))
  const close = () => setIsCreating(false)

  const choice = managesAccounts && (
    <AppSegmentedControl
      ariaLabel={t('What the list shows')}
      value={shown}
      onValueChange={setShown}
      options={[
        { value: 'workspaces', label: t('Workspaces') },
        { value: 'accounts', label: t('Accounts') },
      ]}
    />
  )
  const tools = managesAccounts && (
    <Button className="ms-auto" onClick={() => setIsCreating(true)}>
      <RiridaPlus size={16} />
      {shown === 'workspaces' ? t('New workspace') : t('New account')}
    </Button>
  )

  return (
    <>
      <FactRow
        facts={[
          [t('Workspaces'), number(counts?.workspaces)],
          [t('Suspended'), number(counts?.suspended)],
          [t('Accounts'), number(counts?.accounts)],
          [t('Active since yesterday'), number(counts?.activeToday)],
        ]}
      />
      {shown === 'workspaces' ? (
        <Workspaces choice={choice} tools={tools} />
      ) : (
        <Accounts choice={choice} tools={tools} />
      )}
      {isCreating && shown === 'accounts' && <NewAccountDialog onClose={close} />}
      {isCreating && shown === 'workspaces' && (
        <NewWorkspaceDialog onClose={close} onCreated={({ id }) => void navigate(workspaceAddress(id))} />
      )}
    </>
  )
}

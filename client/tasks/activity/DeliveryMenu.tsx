import { type ReactNode, useState } from 'react'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useText } from '#client/tasks/activity/copy.ts'
import { getTaskUpdateDelivery } from '#client/tasks/activity/data.ts'
import { RiridaMessageShare } from '#client/ui/icons/RiridaMessageShare.ts'
import {
  DropdownMenu,
  DropdownMenuCheckboxItem,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuLabel,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'
import type { DeliveryChannel, getTaskUpdateDelivery as asked } from '#common/comments/functions.ts'
import type { AnswerOf } from '#common/core/functions.ts'

interface DeliveryMenuProps {
  taskId: string
  /** What else can be done with what is written. */
  children: ReactNode
  chosen: readonly DeliveryChannel[]
  onChange: (chosen: DeliveryChannel[]) => void
}

/** Sends the comment that is being written to the people of the task by SMS or e-mail as well. */
export function DeliveryMenu({ taskId, chosen, onChange, children }: DeliveryMenuProps) {
  const t = useText()
  const [options, setOptions] = useState<AnswerOf<typeof asked>['channels']>()
  const [problem, setProblem] = useState<unknown>()
  const names = { sms: t('By SMS'), email: t('By email') }
  function load() {
    setProblem(undefined)
    getTaskUpdateDelivery({ task_id: taskId, __fresh: true }).then(({ channels }) => setOptions(channels), setProblem)
  }
  return (
    <DropdownMenu onOpenChange={isOpen => isOpen && load()}>
      <DropdownMenuTrigger>
        <RiridaIconButton
          label={
            chosen.length ? t('Also send it: {0}', chosen.map(way => names[way]).join(t(', '))) : t('Also send it')
          }
          className={chosen.length ? 'text-primary' : undefined}
        >
          <RiridaMessageShare size={16} />
        </RiridaIconButton>
      </DropdownMenuTrigger>
      <DropdownMenuContent>
        <DropdownMenuLabel>{t('Also send it')}</DropdownMenuLabel>
        {problem ? (
          <DropdownMenuItem disabled>{localizeUiError(problem)}</DropdownMenuItem>
        ) : (
          (['sms', 'email'] as const).map(way => {
            const { configured, eligible = 0 } = options?.[way] ?? {}
            return (
              <DropdownMenuCheckboxItem
                key={way}
                disabled={!configured || !eligible}
                checked={chosen.includes(way)}
                onSelect={event => event.preventDefault()} // both can be chosen
                onCheckedChange={isOn => onChange(isOn ? [...chosen, way] : chosen.filter(each => each !== way))}
              >
                {names[way]}
                <span className="ms-auto text-muted">
                  {!options ? (
                    <Skeleton className="w-12" />
                  ) : !configured ? (
                    t('Not set up')
                  ) : eligible === 0 ? (
                    t('Reaches nobody')
                  ) : eligible === 1 ? (
                    t('To 1 person')
                  ) : (
                    t('To {0} people', eligible)
                  )}
                </span>
              </DropdownMenuCheckboxItem>
            )
          })
        )}
        {children}
      </DropdownMenuContent>
    </DropdownMenu>
  )
}

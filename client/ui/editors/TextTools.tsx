import './TextTools.css'
import type { ComponentType, KeyboardEvent } from 'react'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

export interface TextTool {
  label: string
  icon: ComponentType<{ size?: number }>
  /** Whether what is selected has it. */
  isOn?: boolean
  does: () => unknown
}

interface TextToolsProps {
  label: string
  tools: TextTool[]
  disabled?: boolean
}

/** Tab comes here once, and the arrows go on. */
function move(event: KeyboardEvent<HTMLElement>) {
  const tools = [...event.currentTarget.querySelectorAll('button')]
  const at = tools.indexOf(document.activeElement as HTMLButtonElement)
  const ahead = getComputedStyle(event.currentTarget).direction === 'rtl' ? -1 : 1
  const next = { ArrowRight: at + ahead, ArrowLeft: at - ahead, Home: 0, End: -1 }[event.key]
  if (next === undefined) return
  event.preventDefault()
  for (const tool of tools) tool.tabIndex = -1
  const target = tools.at(next % tools.length)!
  target.tabIndex = 0
  target.focus()
}

/** What can be done with the text that somebody is writing. Pressed, they leave the focus there, and with it what is selected. */
export const TextTools = ({ label, tools, disabled }: TextToolsProps) => (
  // oxlint-disable-next-line jsx-a11y/interactive-supports-focus -- the tools have the focus
  <div role="toolbar" aria-label={label} className="text-tools" onKeyDown={move}>
    {tools.map(({ label, icon: Icon, isOn, does }, at) => (
      <RiridaIconButton
        key={label}
        label={label}
        disabled={disabled}
        aria-pressed={isOn}
        tabIndex={at ? -1 : 0}
        onPointerDown={event => event.preventDefault()}
        onMouseDown={event => event.preventDefault()}
        onClick={() => void does()}
      >
        <Icon size={16} />
      </RiridaIconButton>
    ))}
  </div>
)

import './RuleLine.css'
import type { ComponentProps, ReactNode } from 'react'
import { classNames } from '#client/ui/kit/classNames.ts'

interface RuleLineProps extends ComponentProps<'div'> {
  /** The word with which it begins. */
  lead?: ReactNode
  /** Shows while the pointer or the focus is on the line. */
  tool?: ReactNode
  /** It only adds something. */
  isSmall?: boolean
}

/** A line of the sentence that a rule is: a quiet word, and beside it those that can be changed. */
export const RuleLine = ({ lead, tool, isSmall, className, children, ...props }: RuleLineProps) => (
  <div className={classNames('rule-line', isSmall && 'rule-line--small', className)} {...props}>
    <span className="rule-lead">{lead}</span>
    <div className="rule-words">{children}</div>
    {tool && <span className="rule-tool">{tool}</span>}
  </div>
)

import type { useText } from '#client/tasks/types/copy.ts'

type Text = Extract<Parameters<ReturnType<typeof useText>>[0], string>

interface SuggestedType {
  name: string
  icon: string
  /** The fields of work in which people use it. */
  categories: readonly Text[]
  description: Text
}

/** Types that many teams add to those of a new workspace. */
export const TASK_TYPE_CATALOGUE: readonly SuggestedType[] = [
  {
    name: 'Bug',
    icon: 'Shield',
    categories: ['IT', 'Software Development'],
    description: 'Identify and track software bugs for resolution.',
  },
  {
    name: 'Campaign',
    icon: 'Sparkles',
    categories: ['Creative & Design', 'Marketing'],
    description: 'Plan and monitor marketing or promotional campaigns.',
  },
  {
    name: 'Content',
    icon: 'Files',
    categories: ['Creative & Design', 'Marketing'],
    description: 'Manage creation and publication of content assets.',
  },
  {
    name: 'Deal',
    icon: 'Gauge',
    categories: ['Finance & Accounting', 'Operations'],
    description: 'Track business opportunities and deal progress.',
  },
  {
    name: 'Goal',
    icon: 'Target',
    categories: ['Personal Use', 'PMO'],
    description: 'Set and monitor progress towards specific goals.',
  },
  {
    name: 'Initiative',
    icon: 'FolderKanban',
    categories: ['HR & Recruiting', 'Personal Use'],
    description: 'Organize high-level initiatives across teams.',
  },
  {
    name: 'Key Result',
    icon: 'CheckSquare',
    categories: ['PMO'],
    description: 'Track measurable outcomes for strategic objectives.',
  },
  {
    name: 'Lead',
    icon: 'UserRound',
    categories: ['Marketing', 'Sales & CRM'],
    description: 'Manage potential clients and lead lifecycle.',
  },
  {
    name: 'Objective',
    icon: 'Target',
    categories: ['Personal Use', 'PMO'],
    description: 'Define measurable targets to align team efforts.',
  },
  {
    name: 'Person',
    icon: 'Users',
    categories: ['HR & Recruiting'],
    description: 'Track interactions and records related to people.',
  },
  {
    name: 'Project',
    icon: 'FolderKanban',
    categories: ['IT', 'Marketing', 'Operations'],
    description: 'Manage complex work across milestones and tasks.',
  },
  {
    name: 'Request',
    icon: 'MailOpen',
    categories: ['Software Development', 'Support'],
    description: 'Handle incoming requests from stakeholders.',
  },
  {
    name: 'Resource',
    icon: 'BriefcaseBusiness',
    categories: ['HR & Recruiting', 'IT', 'Operations'],
    description: 'Allocate and monitor resources across teams.',
  },
  {
    name: 'User Story',
    icon: 'ListChecks',
    categories: ['Software Development', 'Support'],
    description: 'Capture user requirements and acceptance criteria.',
  },
]

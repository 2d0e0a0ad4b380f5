/** Services in which steps write, with where most people find them. Who runs one themselves says where. */
export const connectedServices = {
  slack: { name: 'Slack', address: 'https://slack.com/api' },
  github: { name: 'GitHub', address: 'https://api.github.com' },
  jira: { name: 'Jira', address: '' },
  linear: { name: 'Linear', address: 'https://api.linear.app' },
} as const

export type ConnectedService = keyof typeof connectedServices
export const serviceKeys = Object.keys(connectedServices) as ConnectedService[]

declare module '#common/core/records.ts' {
  interface Records {
    /** Where a workspace reaches a service, one for each. The token lies elsewhere, and no answer holds it. */
    AutomationConnection: {
      service: ConnectedService
      address: string
      /** Whose token it is, where the service wants to know that too. */
      account: string
    }
  }
}

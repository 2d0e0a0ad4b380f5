export const requests = {
  AUTOMATION_RULE: ['Automation', 'اتوماسیون', 'Otomasyon'],
  AUTOMATION_RUN: ['Automation run', 'اجرای اتوماسیون', 'Otomasyon çalıştırması'],
} as const

type Own = typeof requests
declare module '#common/core/requests.ts' {
  interface RequestFamilies extends Own {}
}

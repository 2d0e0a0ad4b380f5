export const requests = {
  FORECAST_SNAPSHOT: ['Historical forecast', 'پیش‌بینی', 'Geçmiş tahmin'],
  FORECAST_CATEGORY: ['Forecast category', 'دستهٔ پیش‌بینی', 'Fırsatın ne kadar kesin olduğu'],
  FORECAST_SUBMISSION: ['Submitted forecast', 'پیش‌بینی ثبت‌شده', 'Gönderilen tahmin'],
  FORECAST_ADJUSTMENT: ['Manager estimate', 'برآورد مدیر', 'Yöneticinin tahmini'],
  SALES_TARGET: ['Sales target', 'هدف فروش', 'Satış hedefi'],
} as const

type Own = typeof requests
declare module '#common/core/requests.ts' {
  interface RequestFamilies extends Own {}
}

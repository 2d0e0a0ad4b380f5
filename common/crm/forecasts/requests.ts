export const requests = {
  FORECAST_SNAPSHOT: ['Historical forecast', 'پیش‌بینی گذشته', 'Geçmiş tahmin'],
  FORECAST_CATEGORY: ['Forecast category', 'دستهٔ پیش‌بینی', 'Tahmin kategorisi'],
  FORECAST_SUBMISSION: ['Submitted forecast', 'پیش‌بینی ثبت‌شده', 'Gönderilen tahmin'],
  FORECAST_ADJUSTMENT: ['Manager estimate', 'برآورد مدیر', 'Yönetici tahmini'],
  SALES_TARGET: ['Sales target', 'هدف فروش', 'Satış hedefi'],
} as const

type Own = typeof requests
declare module '#common/core/requests.ts' {
  interface RequestFamilies extends Own {}
}

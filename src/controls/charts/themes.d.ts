declare module 'echarts/theme/v5'

declare module '@/config/request' {
  interface Api {
    'index/child_categorylist': { send: { category_id: number }; reply: { child_categorylist: SubCategory[] } }
  }
}

export interface Category {
  id: number
  name: string
}
export interface SubCategory extends Category {
  image: string
}

import type { RouteRecordRaw } from 'vue-router'
import NotBuiltYet from '@/components/NotBuiltYet.vue'

export const framedRoutes: RouteRecordRaw[] = [
  { path: '/view-profile', name: 'view-profile', meta: { title: 'Profile' }, component: NotBuiltYet },
  { path: '/edit-profile', meta: { title: 'Edit Profile' }, component: NotBuiltYet },
  { path: '/edit-user-profile', name: 'edituserProfile', meta: { title: 'Edit User Profile' }, component: NotBuiltYet },
  { path: '/users', name: 'users', meta: { title: 'Users' }, component: NotBuiltYet },
  { path: '/viewUser', name: 'viewUser', meta: { title: 'View user' }, component: NotBuiltYet },
  { path: '/register', name: 'register', meta: { title: 'Register User' }, component: NotBuiltYet },
  { path: '/addpermission', name: 'addpermission', meta: { title: 'Add Permission' }, component: NotBuiltYet },
  { path: '/viewpermission', name: 'viewpermission', meta: { title: 'View Permission' }, component: NotBuiltYet },
  { path: '/updatepermission', name: 'updatepermission', meta: { title: 'Update Permission' }, component: NotBuiltYet },
  { path: '/addrole', name: 'addrole', meta: { title: 'Add Role' }, component: NotBuiltYet },
  { path: '/updaterole', name: 'updaterole', meta: { title: 'Update Role' }, component: NotBuiltYet },
  { path: '/viewrole', name: 'viewrole', meta: { title: 'View Role' }, component: NotBuiltYet },
  { path: '/roles', name: 'roles', meta: { title: 'Roles' }, component: NotBuiltYet },
  { path: '/permissions', name: 'permissions', meta: { title: 'Permissions' }, component: NotBuiltYet },
  { path: '/userslist', name: 'userslist', meta: { title: 'User List' }, component: NotBuiltYet },
]

package com.example.chengxiu.wxapi;

public class WXPayEntryActivity extends WXEntryActivity {}
